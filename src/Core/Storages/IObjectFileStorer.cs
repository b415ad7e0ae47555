namespace Pawnhollow.Core;

/// <summary>Stores one object in one file.</summary>
public interface IObjectFileStorer
{
    /// <summary>Returns when the file is on the disk. If this throws, the previous file is unchanged.</summary>
    /// <param name="value">The object to store.</param>
    /// <param name="written">Receives the stored text. Not called by storers that write in parts, without creating the whole text.</param>
    void SaveObject<T>(T value, Action<string>? written = null);

    /// <summary>Writes in the background.</summary>
    void SaveObjectSoon<T>(T value, Action<string>? written = null);

    /// <summary>Makes the next save delete the copies of damaged files too, since they may contain deleted data.</summary>
    void ForgetCopies()
    {
    }

    T LoadObject<T>();

    /// <summary>
    /// Continues without a file that is unavailable: it is not overwritten, and loading returns the backup. Only a file with a damaged
    /// sector is renamed, so that saving works again. Returns false if none of this is supported.
    /// </summary>
    bool ProtectFile() => false;

    /// <summary>Throws if this object can't be serialized.</summary>
    void CheckSerializable(object? value)
    {
    }

    /// <summary>Throws if an object of this type could not be read back.</summary>
    void CheckType(object value);
}
