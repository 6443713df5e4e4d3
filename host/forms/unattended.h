// For callers whose form is only an offer: without anybody to answer it they go on with what it would have
// proposed, where the form itself would count as cancelled.
#pragma once

// There is a user at a screen, or a driver in his place (form.h).
bool FormsGetAnswers();

// Whether a form has asked for answers that nobody could give, since this was last asked.
bool TakeUnansweredForm();
