namespace Pawnhollow.Localisation;

/// <summary>A component that is notified before and after the <see cref="Localizer"/> of its object changes the language.</summary>
public interface ILocalizerCallbackReceiver
{
    void OnBeforeLocalize(Glocale locale, Localizer localizer)
    {
    }

    void OnAfterLocalize(Glocale locale, Localizer localizer);
}
