using Pawnhollow.Localisation;

namespace Pawnhollow;

/// <summary>The language of the child who plays. It stands in the list of children, so that it is known before anything is loaded.</summary>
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

    /// <summary>The list is the only place that it has.</summary>
    public void Synchronize()
    {
    }
}
