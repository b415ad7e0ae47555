namespace Pawnhollow.Shelf;

/// <summary>
/// Sets how masks affect all visuals on its object and below: visible everywhere, only inside the masks, or only outside.
/// </summary>
public sealed class SpriteMasker : Component
{
    private Visual[]? visuals;

    public Masking SpriteMaskInteraction
    {
        get;
        set
        {
            field = value;
            Apply();
        }
    }

    /// <summary>Collects the visuals again: adds new ones and drops inactive ones, which keep their masking.</summary>
    public void Refresh() => Collect(includeInactive: false);

    /// <summary>Collects inactive visuals, too, so that they are already masked when they appear.</summary>
    protected override void OnCreated() => Collect(includeInactive: true);

    private void Collect(bool includeInactive)
    {
        visuals = [.. GameObject.AllBelow<Visual>(includeInactive)];
        Apply();
    }

    private void Apply()
    {
        foreach (var visual in visuals ?? []) visual.Masking = SpriteMaskInteraction;
    }
}
