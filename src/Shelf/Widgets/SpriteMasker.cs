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

    /// <summary>Collects the visuals again, including new and inactive ones.</summary>
    public void Refresh()
    {
        visuals = [.. GameObject.AllBelow<Visual>(includeInactive: true)];
        Apply();
    }

    protected override void OnCreated() => Refresh();

    private void Apply()
    {
        foreach (var visual in visuals ?? []) visual.Masking = SpriteMaskInteraction;
    }
}
