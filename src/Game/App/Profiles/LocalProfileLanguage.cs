using Pawnhollow.Localisation;

namespace Pawnhollow;

/// <summary>
/// The language of the active profile. It is stored in the profile list, so that it is known before the profile is loaded.
/// </summary>
public sealed class LocalProfileLanguage : IProfileLanguage
{
    private readonly IProfileManager children;

    public LocalProfileLanguage(IProfileManager children)
    {
        this.children = children;
        children.Selected += _ => Changed.Raise();
        children.Updated += child =>
        {
            if (child.Equals(children.Current)) Changed.Raise();
        };
    }

    public event Action? Changed;

    public bool HasProfile => children.Current is not null;

    public string CultureName
    {
        get => children.Current?.Details.Language ?? "";
        set
        {
            if (children.Current is not { } child) return;
            child.Details = child.Details with { Language = value };
            children.Update(child);
        }
    }

    /// <summary>Nothing to do: the profile list is the only place that stores the language.</summary>
    public void Synchronize()
    {
    }
}
