using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// Celebrates each new crown, and the end of the chapter, as soon as nothing else goes on any more. What the child reached just before the
/// game was closed is celebrated the next time.
/// </summary>
[Stored("CrownFeast")]
public sealed class CrownCelebration(WonScreen screen) : Component
{
    /// <summary>Seconds in which confetti falls on the boards before they are covered.</summary>
    private const double Joy = 1;

    /// <summary>In seconds, from one friend who is glad to the next.</summary>
    private const double BetweenVoices = 0.1;

    [Inject] private readonly InventorySystem inventorySystem = null!;
    [Inject] private readonly BoardPieceItemSystem items = null!;
    [Inject] private readonly ChessPieceMenuView bar = null!;
    [Inject] private readonly PlayerPieceSystem players = null!;
    [Inject] private readonly Screens screens = null!;
    [Inject(Optional = true)] private readonly IMilestoneEvents? milestones = null;

    private int known;

    /// <summary>The child has yet to be celebrated for its newest crown, and for the end of the chapter.</summary>
    [Stored("isDue")] private bool isCrownDue;
    [Stored("isEndDue")] private bool isEndDue;

    /// <summary>What is seen in place of the hill after some crown, if anything. Then the map opens.</summary>
    public Func<Sheet?>? Finale { get; set; }

    /// <summary>Whether the child could play on.</summary>
    private bool IsQuiet => screens.Open.Count == 0 && !items.IsPickingItem && GameObject.Scene.All<LeaderModeRules>()
        .Any(rules => rules.PlayerTurn && rules.GameObject.FindAbove<BoardController>()?.CurrentState == BoardController.State.Playing);

    public void CelebrateEnd()
    {
        isEndDue = true;
        _ = Run(() => Celebrate(async () =>
        {
            await screen.CelebrateEnd(known);
            isEndDue = false;
        }));
    }

    protected override void OnStarted()
    {
        Count(inventorySystem.Inventory);
        if (isCrownDue) CelebrateCrown(known);
        if (isEndDue) CelebrateEnd();
        inventorySystem.InventorySet += Count;
        inventorySystem.ItemAmounted += OnItemAmounted;
    }

    protected override void OnDestroyed()
    {
        inventorySystem.InventorySet -= Count;
        inventorySystem.ItemAmounted -= OnItemAmounted;
    }

    private void Count(Inventory inventory) => known = inventory.Count(Game.Content.Get<Item>("crown"));

    private void OnItemAmounted(ItemChange change)
    {
        if (!change.Item.ItemType.IsCrown) return;
        if (change.Amount > known)
        {
            milestones?.TriggerMilestoneEvent($"Crown {change.Amount}");
            CelebrateCrown(change.Amount);
        }
        known = change.Amount;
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
            await screen.Celebrate(crowns);
            return;
        }
        await screens.Show(finale);
        screen.OpenMap();
    }

    private async Task Celebrate(Func<Task> open)
    {
        await Until(() => IsQuiet);
        var hint = GameObject.Scene.Find<IdleHint>();
        if (hint is not null) hint.Enabled = false;
        try
        {
            await Rejoice();
            await Until(() => IsQuiet);
            await open();
            GameObject.Scene.Find<SaveAutoSystem>()?.SaveSoon();
        }
        finally
        {
            if (hint.IfAlive() is { } waiting) waiting.Enabled = true;
        }
    }

    /// <summary>
    /// A crown has just landed in its seat, or the way is at its end. Everybody whom the child has is glad, on the board and in the bar.
    /// </summary>
    private async Task Rejoice()
    {
        if (Game.Display.Camera is { View: var view })
        {
            var confetti = Effects.Shower(new Vector2(view.Width, view.Height / 2));
            // It still falls when the celebration has covered the boards.
            confetti.IgnoresPause = true;
            confetti.Position = new Vector2(view.MidX, Math.Max(view.Top, view.Bottom) - view.Height / 8);
            GameObject.Scene.Add(confetti);
        }
        foreach (var (turn, seat) in bar.ChessPieceViews.Where(seat => seat.Visible).Index())
        {
            // One after the other, and softer: six voices at once would be louder than the melody of the victory.
            _ = seat.Run(async () =>
            {
                await RealSeconds(turn * BetweenVoices);
                await seat.Cheer(Joy, 0.5f);
            });
        }
        var king = players.Player.IfAlive()?.BoardPiece;
        if (king is not null) king.Mood = Mood.Happy;
        await Seconds(Joy);
        if (king is { IsAlive: true, Mood: Mood.Happy }) king.Mood = Mood.Calm;
    }
}
