using Pawnhollow.Core;

namespace Pawnhollow.Localisation;

/// <summary>
/// Binds the languages of the game, and then what it can say in them: each plug-in adds a type of values. Their order is the
/// order in which a key without a type is looked up.
/// </summary>
/// <param name="localeSettings">Settings that are bound already go before these.</param>
public sealed class LocalizationInstaller(LocaleSettings? localeSettings, params IReadOnlyList<Installer> plugins) : Installer
{
    protected override void InstallBindings(Container container)
    {
        if (localeSettings is not null && !container.Has<LocaleSettings>()) container.Bind(localeSettings);
        container.Bind<LocaleManager>().AsAll();
        container.Bind<LocalizationModuleManager>().AsAll();
        container.Bind<LocalizationManager>().AsAll();
        container.Bind<LocalizerManager>().AsAll();
        container.Bind<Texts>();
        foreach (var plugin in plugins) plugin.Install(container);
    }
}
