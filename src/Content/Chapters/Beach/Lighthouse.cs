namespace Pawnhollow.Content;

/// <summary>
/// A night rook that looks along its lines and sends back each piece that stops in its light. When it is captured, its lamp goes out, and
/// the stars are visible for a moment.
/// </summary>
public sealed class Lighthouse : BoardPieceAnimator, ICustomCapture
{
    [Child] private readonly Animator animator = null!;

    /// <summary>Sound when it catches a piece. Null if its "Horn" clip has one already.</summary>
    public string? Alarm { get; init; }

    public async Task Catch(BoardPiece caught, Cell from)
    {
        _ = animator.Play("Horn");
        if (Alarm is not null) Game.Sounds.PlayAt(GameObject.WorldPosition, Alarm);
        await caught.SendBack(from, GameObject.WorldPosition);
    }

    public override async Task Flatten(BoardPiece piece)
    {
        foreach (var puppet in GameObject.AllBelow<Puppet>())
        {
            puppet.Show("glow", false);
            puppet.Show("lamp", false);
            puppet.Show("lamp-off");
        }
        Game.Sounds.PlayAt(GameObject.WorldPosition, "lamp-out");
        GameObject.Find<LightBeams>()?.Remove();
        GameObject.Scene.Add(new GameObject("Stars", new StarryNightEffect()));
        await animator.Play("Caught");
        await base.Flatten(piece);
    }
}
