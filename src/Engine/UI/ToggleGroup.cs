namespace Pawnhollow.Engine;

/// <summary>A group of toggles in which only one is on at a time.</summary>
public sealed class ToggleGroup
{
    private readonly List<Toggle> toggles = [];

    /// <summary>Adds a toggle. If it is on, the others are switched off.</summary>
    internal void Add(Toggle toggle)
    {
        toggles.Add(toggle);
        if (toggle.Value) Choose(toggle);
    }

    internal void Remove(Toggle toggle) => toggles.Remove(toggle);

    internal void Choose(Toggle chosen)
    {
        foreach (var toggle in toggles.ToArray())
        {
            if (toggle != chosen) toggle.Value = false;
        }
    }
}
