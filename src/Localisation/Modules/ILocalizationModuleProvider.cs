namespace Pawnhollow.Localisation;

/// <summary>Adds modules to a locale from outside, such as the texts of another project.</summary>
public interface ILocalizationModuleProvider
{
    IEnumerable<LocalizationModule> GetLocalizationModules(Glocale locale);
}
