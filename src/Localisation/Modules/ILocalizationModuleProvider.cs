namespace Pawnhollow.Localisation;

/// <summary>Adds modules to locales that know nothing of them, such as the texts of another room.</summary>
public interface ILocalizationModuleProvider
{
    IEnumerable<LocalizationModule> GetLocalizationModules(Glocale locale);
}
