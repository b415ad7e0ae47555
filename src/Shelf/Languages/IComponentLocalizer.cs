namespace Pawnhollow.Shelf;

/// <summary>Runs code before and after any component of one type is localised.</summary>
public interface IComponentLocalizer
{
    /// <summary>The exact type of the components; derived types are ignored.</summary>
    Type ComponentType { get; }

    void BeforeLocalize(Localizer localizer, Component component);

    void AfterLocalize(Localizer localizer, Component component);
}
