namespace Pawnhollow.Shelf;

/// <summary>Lets all drawings on its object and below it be seen everywhere, only inside the masks around them, or only outside.</summary>
public sealed class SpriteMasker : Component
{
    private Visual[]? visuals;

    /// <summary>How they are cut now.</summary>
    public Masking SpriteMaskInteraction
    {
        get;
        set
        {
            field = value;
            Apply();
        }
    }

    /// <summary>Takes in drawings that have come since, and lets go of those that sleep.</summary>
    public void Refresh()
    {
        visuals = [.. GameObject.AllBelow<Visual>()];
        Apply();
    }

    protected override void OnCreated() => Refresh();

    private void Apply()
    {
        foreach (var visual in visuals ?? []) visual.Masking = SpriteMaskInteraction;
    }
}
