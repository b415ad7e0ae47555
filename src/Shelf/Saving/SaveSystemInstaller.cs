namespace Pawnhollow.Shelf;

/// <summary>Binds the save system of a scene, and its serializer unless one is bound already.</summary>
public sealed class SaveSystemInstaller(SaveSystem saveSystem, ISaveSerializer? persister = null) : Installer<ISaveSerializer>
{
    protected override void InstallBindings(Container container)
    {
        container.Bind(saveSystem);
        if (persister is not null && !container.Has<ISaveSerializer>()) container.Bind<ISaveSerializer>().From(persister);
    }
}
