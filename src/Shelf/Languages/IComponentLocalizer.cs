namespace Pawnhollow.Shelf;

/// <summary>Takes part whenever a component of one type is localised, on whichever object that is.</summary>
public interface IComponentLocalizer
{
    /// <summary>The type of the components in whose localisation it takes part: exactly this one, and none that is built on it.</summary>
    Type ComponentType { get; }

    void BeforeLocalize(Localizer localizer, Component component);

    void AfterLocalize(Localizer localizer, Component component);
}
