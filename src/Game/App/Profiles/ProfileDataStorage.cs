namespace Pawnhollow;

/// <summary>The file of a profile. <see cref="ProfileContext"/> provides that of the active one.</summary>
public sealed class ProfileDataStorage(string id, IObjectFileStorer storer, Log log) : FileBaseDataStorage(storer, log)
{
    public override string ToString() => id;
}
