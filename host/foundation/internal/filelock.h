// Locks of the operating system on small files.
#pragma once

#include "host/foundation/texts.h"

class FileLock {  // ends with the object or the process, whichever is first
public:
    enum class Mode { Shared, Alone };

    // Null: somebody else has it, or the file cannot be made. All who may write the company file can take the
    // same lock.
    static std::unique_ptr<FileLock> Take(const Util::TString& path, const Util::TString& companyFile,
                                          Mode mode);

    // The same as a bare number, for callers that keep one; -1 = somebody else has it,
    // -2 = the file cannot be made. Release allows both.
    static int TakeNumber(const Util::TString& path, const Util::TString& companyFile, Mode mode);
    static void Release(int number);

    // Locks that file along with the number, so that it is taken under all of its names. True also where the
    // system cannot do it, or there is no such file. Closing the file ends the locks that the database has
    // on it, so the number must not be released before the database.
    static bool AddFile(int number, const Util::TString& path, Mode mode);

    ~FileLock();
    FileLock(const FileLock&) = delete;
    FileLock& operator=(const FileLock&) = delete;

    // A text in the file, for those who are refused. Empty: there is none.
    void WriteText(const Util::TString& text) { WriteText(number, text); }
    static void WriteText(int number, const Util::TString& text);
    static Util::TString ReadText(const Util::TString& path);

private:
    explicit FileLock(int itsNumber) : number(itsNumber) {}
    int number;
};
