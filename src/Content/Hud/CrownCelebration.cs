using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// Celebrates each new crown and the end of the chapter, as soon as the player could make a move again. If the game is closed before that,
/// the celebration follows in the next session.
/// </summary>
[Stored("CrownFeast")]
public sealed class CrownCelebration(WonScreen screen, IdleHint hint) : Component
{
    /// <summary>Seconds of confetti on the boards before the won screen covers them.</summary>
    private const double ConfettiTime = 1;

    /// <summary>Seconds from the cheer of one piece to that of the next.</summary>
    private const double CheerDelay = 0.1;

    [Inject] private readonly InventorySystem inventorySystem = null!;
    [Inject] private readonly BoardPieceItemSystem items = null!;
    [Inject] private readonly ChessPieceMenuView pieceBar = null!;
    [Inject] private readonly PlayerPieceSystem players = null!;
    [Inject] private readonly Screens screens = null!;
    [Inject(Optional = true)] private readonly IMilestoneEvents? milestones = null;

    private int knownCrowns;

    /// <summary>
    /// Whether the newest crown, or the end of the chapter, still has to be celebrated. Saved, so that closing the game skips nothing.
    /// </summary>
    [Stored("isDue")] private bool isCrownDue;
    [Stored("isEndDue")] private bool isEndDue;

    /// <summary>
    /// Returns a sheet to show instead of the won screen after a crown, or null. When that sheet is closed, the map opens.
    /// </summary>
    public Func<Sheet?>? Finale { get; set; }

    /// <summary>Whether a celebration is going on or still to come.</summary>
    public bool IsDue => isCrownDue || isEndDue;

    /// <summary>Whether the player could make a move: no screen is open, no item is being picked up, and it is the player's turn.</summary>
    private bool CanPlayerMove => screens.Open.Count == 0 && !items.IsPickingItem && GameObject.Scene.All<LeaderModeRules>()
        .Any(rules => rules.PlayerTurn && rules.GameObject.FindAbove<BoardController>()?.CurrentState == BoardController.State.Playing);

    public void CelebrateEnd()
    {
        isEndDue = true;
        _ = Run(() => Celebrate(async () =>
        {
            await screen.Celebrate(knownCrowns, isEnd: true);
            isEndDue = false;
        }));
    }

    protected override void OnStarted()
    {
        Count(inventorySystem.Inventory);
        if (isCrownDue) CelebrateCrown(knownCrowns);
        if (isEndDue) CelebrateEnd();
        inventorySystem.InventorySet += Count;
        inventorySystem.ItemAmounted += OnItemAmounted;
    }

    protected override void OnDestroyed()
    {
        inventorySystem.InventorySet -= Count;
        inventorySystem.ItemAmounted -= OnItemAmounted;
    }

    private void Count(Inventory inventory) => knownCrowns = inventory.Count(Game.Content.Get<Item>("crown"));

    private void OnItemAmounted(ItemChange change)
    {
        if (!change.Item.ItemType.IsCrown) return;
        if (change.Amount > knownCrowns)
        {
            milestones?.TriggerMilestoneEvent($"Crown {change.Amount}");
            CelebrateCrown(change.Amount);
        }
        knownCrowns = change.Amount;
    }

    private void CelebrateCrown(int crowns)
    {
        isCrownDue = true;
        _ = Run(() => Celebrate(async () =>
        {
            await Celebrate(crowns);
            isCrownDue = false;
        }));
    }

    private async Task Celebrate(int crowns)
    {
        if (Finale?.Invoke() is not { } finale)
        {
            await screen.Celebrate(crowns, isEnd: false);
            return;
        }
        var shown = screens.Show(finale);
        await Until(() => finale.IsClosing || shown.IsCompleted);
        // Open the map before the finale fades out, because the HUD would appear between the two.
        screen.OpenMap();
        await shown;
    }

    private async Task Celebrate(Func<Task> open)
    {
        await Until(() => CanPlayerMove);
        hint.Enabled = false;
        try
        {
            await CheerOnBoard();
            await Until(() => CanPlayerMove);
            await open();
            GameObject.Scene.Find<SaveAutoSystem>()?.SaveSoon();
        }
        finally
        {
            if (hint.IsAlive) hint.Enabled = true;
        }
    }

    /// <summary>Drops confetti over the boards and lets all pieces of the player cheer, on the board and in the piece bar.</summary>
    private async Task CheerOnBoard()
    {
        if (Game.Display.Camera is { View: var view })
        {
            var confetti = Effects.Shower(new Vector2(view.Width, view.Height / 2));
            // The won screen pauses the game, but the confetti should go on falling.
            confetti.IgnoresPause = true;
            confetti.Position = new Vector2(view.MidX, Math.Max(view.Top, view.Bottom) - view.Height / 8);
            GameObject.Scene.Add(confetti);
        }
        foreach (var (index, slot) in pieceBar.ChessPieceViews.Where(slot => slot.Visible).Index())
        {
            // Let the pieces cheer one after the other, and more softly: six voices at once would be louder than the victory melody.
            _ = slot.Run(async () =>
            {
                await RealSeconds(index * CheerDelay);
                await slot.Cheer(ConfettiTime, 0.5f);
            });
        }
        var playerPiece = players.Player?.BoardPiece;
        if (playerPiece is not null) playerPiece.Mood = Mood.Happy;
        await Seconds(ConfettiTime);
        if (playerPiece is { IsAlive: true, Mood: Mood.Happy }) playerPiece.Mood = Mood.Calm;
    }
}
