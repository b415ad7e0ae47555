namespace Pawnhollow.Shelf;

/// <summary>Gives a scene the children of the first games. The storage in which they lie is bound before.</summary>
/// <param name="settings">Those that are bound already go before these.</param>
public sealed class LegacyProfileInstaller(LegacyProfileSettings? settings = null) : Installer
{
    protected override void InstallBindings(Container container)
    {
        container.Bind<LegacyProfileManager>();
        if (!container.Has<LegacyProfileSettings>()) container.Bind(settings ?? new LegacyProfileSettings());
        container.Bind<LegacyProfileLoader>();
    }
}
