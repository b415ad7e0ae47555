namespace Pawnhollow.Shelf;

/// <summary>Binds the legacy profiles for a scene. Their storage must be bound already.</summary>
/// <param name="settings">Used only if no settings are bound yet.</param>
public sealed class LegacyProfileInstaller(LegacyProfileSettings? settings = null) : Installer
{
    protected override void InstallBindings(Container container)
    {
        container.Bind<LegacyProfileManager>();
        if (!container.Has<LegacyProfileSettings>()) container.Bind(settings ?? new LegacyProfileSettings());
        container.Bind<LegacyProfileLoader>();
    }
}
