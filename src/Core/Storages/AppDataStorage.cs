namespace Pawnhollow.Core;

/// <summary>The file of the app, which all profiles share.</summary>
/// <param name="id">Id of the storage in the <see cref="DataStorageManager"/>.</param>
public sealed class AppDataStorage(string id, IObjectFileStorer storer, Log log) : FileBaseDataStorage(storer, log), IAppDataStorage
{
    public override string ToString() => id;
}
