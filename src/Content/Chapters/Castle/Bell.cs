using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// A bell that rings for each piece that stops below it or passes. The first time, it turns golden and helps to open the drawbridge of its
/// board.
/// </summary>
[Stored("Bell")]
public sealed class Bell : BoardPieceInteractor, IObjective
{
    /// <summary>Seconds before the first note of the tune, and between its notes.</summary>
    private const double Pause = 0.8;
    private const double BetweenNotes = 0.3;

    /// <summary>Seconds between the swaying of two bells that have not rung yet.</summary>
    private const double SwayDelay = 0.12;

    [Inject(Optional = true)] private readonly BoardPieceItemSystem? items = null;
    [Parent] private readonly Board board = null!;
    [Child] private readonly Animator animator = null!;
    [Child] private readonly Puppet puppet = null!;

    /// <summary>Whether the last piece rang it for the first time.</summary>
    private bool isFirstTime;

    /// <summary>Whether the player got the little bell for the last ring.</summary>
    private bool hasGiven;

    /// <summary>Its note in the scale, from 1 to 8.</summary>
    public required int Note { get; init; }

    /// <summary>Whether it has ever been rung.</summary>
    [Stored("hasRung")] public bool HasRung { get; private set; }

    private Item Gift => Game.Content.Get<Item>("bell");

    private IEnumerable<Bell> Carillon => board.GameObject.AllBelow<Bell>().OrderBy(bell => bell.Note);

    /// <summary>Returns whether the cell is a goal of the player: it is until this bell has rung, while the drawbridge is up.</summary>
    public bool IsObjective(Cell cell) =>
        !HasRung && cell == BoardPiece?.Cell && board.GameObject.AllBelow<Drawbridge>().Any(bridge => bridge.IsClosed);

    public override Task OnEnter(BoardPiece piece, Board board)
    {
        Ring();
        isFirstTime = !HasRung;
        if (isFirstTime)
        {
            HasRung = true;
            Show();
            foreach (var star in this.board.GameObject.AllBelow<BellStar>()) star.LightRay(this);
            Answer([.. Carillon]);
        }
        return base.OnEnter(piece, board);
    }

    /// <summary>Takes back the first ring, with all that it has opened or given.</summary>
    public override void Undo()
    {
        if (!isFirstTime) return;
        HasRung = isFirstTime = false;
        Show();
        foreach (var star in board.GameObject.AllBelow<BellStar>()) star.Show();
        foreach (var part in board.GameObject.AllBelow<Drawbridge>()) part.SetRungBells(Carillon.Count(bell => bell.HasRung));
        if (hasGiven) items!.TakeBack(Gift, sourceId: "");
        hasGiven = false;
    }

    protected override void OnStarted() => Show();

    private void Show()
    {
        puppet.Show("silver", !HasRung);
        puppet.Show("golden", HasRung);
        puppet.Show("bow", HasRung);
    }

    /// <summary>
    /// Lowers the drawbridge after a first ring. Without a drawbridge, the remaining bells sway to call the player; after the last one, all
    /// play a tune, and the player gets a little bell.
    /// </summary>
    private void Answer(Bell[] bells)
    {
        var rung = bells.Count(bell => bell.HasRung);
        var bridge = board.GameObject.AllBelow<Drawbridge>().ToArray();
        foreach (var part in bridge) part.SetRungBells(rung);
        // The board runs the animations, so that the game need not wait for them.
        if (bridge.Length > 0)
        {
            if (rung >= bridge.Length) _ = board.Run(() => PlayChord(bells, isWhole: rung == bells.Length));
            return;
        }
        if (rung < bells.Length)
        {
            _ = board.Run(() => SwayRemaining(bells));
            return;
        }
        hasGiven = items?.AddInventoryItem(Gift) == true;
        _ = board.Run(async () =>
        {
            await PlayTune(bells);
            if (hasGiven) await items!.AnimatePickUp(Gift, Cell.At(GameObject.WorldPosition));
        });
    }

    private void Ring()
    {
        _ = animator.Play("ring");
        Game.Sounds.PlayAt(GameObject.WorldPosition, $"octopus-{Note}");
        GameObject.Scene.Burst(GameObject.WorldPosition + new Vector2(0, 0.7f), new Particles("effects/note")
        {
            Layer = "Gameplay",
            Burst = 3,
            Speed = (0.6f, 1.2f),
            Direction = (50, 130),
            Life = (0.6f, 1.1f),
        });
    }

    private async Task PlayChord(Bell[] bells, bool isWhole)
    {
        await Seconds(Pause);
        foreach (var bell in bells.Where(bell => bell.HasRung)) bell.Ring();
        foreach (var listener in board.GameObject.AllBelow<MusicReaction>()) listener.React(isWhole);
    }

    /// <summary>Lets the bells that have not rung yet sway a little, one after the other.</summary>
    private static async Task SwayRemaining(Bell[] bells)
    {
        await Seconds(Pause);
        foreach (var bell in bells.Where(bell => !bell.HasRung))
        {
            _ = bell.Shake(0.4, 0.04f);
            await Seconds(SwayDelay);
        }
    }

    private static async Task PlayTune(Bell[] bells)
    {
        await Seconds(Pause);
        foreach (var bell in bells)
        {
            bell.Ring();
            await Seconds(BetweenNotes);
        }
    }
}
