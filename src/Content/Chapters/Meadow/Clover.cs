namespace Pawnhollow.Content;

/// <summary>A clover. When a piece has eaten it, it takes some turns to grow again.</summary>
public sealed class Clover : Component
{
    private const int TurnsToGrow = 4;
    private const double GrowingTime = 0.5;

    private int turns;

    public Cell Cell => Cell.At(GameObject.WorldPosition);

    /// <summary>Removes the clover until it has grown again.</summary>
    public void Shrink()
    {
        turns = TurnsToGrow;
        Game.Sounds.PlayAt(GameObject.WorldPosition, "rustle", 0.6f);
        Resize(0);
    }

    /// <summary>Counts a turn. Called each time the knight hops to another clover.</summary>
    public void Grow()
    {
        if (turns > 0 && --turns == 0) Resize(1);
    }

    private void Resize(float size)
    {
        StopRoutines();
        _ = Run(() => GameObject.Scale(to: size, over: GrowingTime, size > 0 ? Ease.BackOut : Ease.QuadIn));
    }
}
