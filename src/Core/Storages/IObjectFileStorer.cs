namespace Pawnhollow.Core;

/// <summary>Stores one object in one file.</summary>
public interface IObjectFileStorer
{
    /// <summary>
    /// Returns when the file is on the disk. If this throws, the previous file is unchanged. `written` receives the text, unless the storer
    /// writes it as a stream.
    /// </summary>
    void SaveObject<T>(T value, Action<string>? written = null);

    /// <summary>Writes in the background.</summary>
    void SaveObjectSoon<T>(T value, Action<string>? written = null);

    /// <summary>Makes the next save remove deleted data from all backups too.</summary>
    void ForgetCopies()
    {
    }

    T LoadObject<T>();

    /// <summary>
    /// Continues without a file that is unavailable: it is not overwritten, and loading returns the backup. Returns false if that is not
    /// supported.
    /// </summary>
    bool ProtectFile() => false;

    /// <summary>Throws if this object can't be serialized.</summary>
    void CheckSerializable(object? value)
    {
    }

    /// <summary>Throws if an object of this type could not be read back.</summary>
    void CheckType(object value);
}
