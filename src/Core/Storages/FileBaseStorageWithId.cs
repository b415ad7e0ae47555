namespace Pawnhollow.Core;

/// <summary>A storage file with an id, such as "app" or that of a profile.</summary>
public sealed class FileBaseStorageWithId(string id, IObjectFileStorer storer, Log log) : FileBaseDataStorage(storer, log)
{
    public override string ToString() => id;
}
