namespace Pawnhollow.Content;

/// <summary>
/// A star in the floor with a ray for each of eight bells. The ray of a bell that rings turns golden, and after the last one the middle
/// does too.
/// </summary>
public sealed class BellStar : Component
{
    [Parent] private readonly Board board = null!;
    [Child] private readonly Puppet puppet = null!;

    /// <summary>Lights up the ray of a bell with sparks, when it has rung for the first time.</summary>
    public void LightRay(Bell bell)
    {
        Show();
        var offset = bell.BoardPiece!.Cell - Cell.At(GameObject.WorldPosition);
        var ray = new Cell(Math.Sign(offset.X), Math.Sign(offset.Y));
        GameObject.Scene.Burst((Cell.At(GameObject.WorldPosition) + ray).Centre, new Particles("effects/gleam")
        {
            Layer = "Gameplay",
            Burst = 10,
            Speed = (0.4f, 1.1f),
            Life = (0.5f, 0.9f),
            Size = (0.3f, 0.6f),
        });
    }

    /// <summary>Shows which bells have rung.</summary>
    public void Show()
    {
        var bells = board.GameObject.AllBelow<Bell>().ToArray();
        foreach (var bell in bells) puppet.Show($"ray-{bell.Note}", bell.HasRung);
        puppet.Show("hub", Array.TrueForAll(bells, bell => bell.HasRung));
    }

    protected override void OnStarted() => Show();
}
