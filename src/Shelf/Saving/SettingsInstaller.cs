namespace Pawnhollow.Shelf;

/// <summary>Binds each part of a copy of the settings. A change while playing reaches all services, but not the original.</summary>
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
