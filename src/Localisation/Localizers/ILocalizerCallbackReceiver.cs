namespace Pawnhollow.Localisation;

/// <summary>A component that has to act before or after the localizer of its object changes the language.</summary>
public interface ILocalizerCallbackReceiver
{
    void OnBeforeLocalize(Glocale locale, Localizer localizer);

    void OnAfterLocalize(Glocale locale, Localizer localizer);
}
