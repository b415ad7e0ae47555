namespace Pawnhollow.Content;

/// <summary>Three-leaved clover. A piece that has breakfast there leaves none, and it takes a while until it has grown again.</summary>
public sealed class Clover : Component
{
    private const int TurnsToGrow = 4;
    private const double GrowingTime = 0.5;

    private int turns;

    public Cell Cell => Cell.At(GameObject.WorldPosition);

    /// <summary>Called when a piece has just come to this place.</summary>
    public void BeEaten()
    {
        turns = TurnsToGrow;
        Game.Sounds.PlayAt(GameObject.WorldPosition, "rustle", 0.6f);
        Resize(0);
    }

    /// <summary>He has hopped on.</summary>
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
