namespace Pawnhollow.Shelf;

/// <summary>Binds the parts of a copy of the settings, so that changes at runtime reach all services but not the original.</summary>
public sealed class SettingsInstaller(MasterSettings masterSettings) : Installer
{
    protected override void InstallBindings(Container container)
    {
        foreach (var part in masterSettings.Copy().GetBindings())
        {
            if (!container.Has(part.GetType())) container.Bind(part.GetType()).From(part);
        }
    }
}
