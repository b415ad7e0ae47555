namespace Pawnhollow.Core;

/// <summary>A storage that others know by a name of its own, such as "app" or that of a profile.</summary>
public sealed class FileBaseStorageWithId(string id, IObjectFileStorer storer, Log log) : FileBaseDataStorage(storer, log)
{
    public override string ToString() => id;
}
