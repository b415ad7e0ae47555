namespace Pawnhollow.Core;

/// <summary>Keeps one object in one file.</summary>
public interface IObjectFileStorer
{
    /// <summary>Returns when the file is safe; the one before is still there when this fails. Tells the written text.</summary>
    void SaveObject<T>(T value, Action<string>? written = null);

    /// <summary>Writes away from the frame.</summary>
    void SaveObjectSoon<T>(T value, Action<string>? written = null);

    /// <summary>Lets the next save take what has gone from the file out of all its copies too.</summary>
    void ForgetCopies()
    {
    }

    T LoadObject<T>();

    /// <summary>
    /// Says that the caller goes on without a file that can't be reached: nothing is written over it then, and loading gives the copy
    /// beside it. False where that is not possible.
    /// </summary>
    bool LeaveAlone() => false;

    /// <summary>Fails when this very object can't be written.</summary>
    void CheckWhole(object? value)
    {
    }

    /// <summary>Fails when an object of this kind could not be read back.</summary>
    void Check(object value);
}
