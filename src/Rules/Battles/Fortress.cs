namespace Pawnhollow.Rules;

/// <summary>
/// The place of the last battle. The opponent plays better there after each win. The first win changes the place for good: the king's happy
/// team appears, and the villain gives in.
/// </summary>
[Stored("Fortress")]
public sealed class Fortress : Component
{
    /// <summary>Number of opponent moves in a series. All but one are random at first, and one less after each win.</summary>
    private const int MovesInBag = 5;

    [Inject(Optional = true)] private IWorldPart? world = null;

    public BattleRuler FinalBattle { get; set; } = null!;

    public Animator? KingAnimator { get; init; }

    /// <summary>Animator of the villain before the first win.</summary>
    public Animator? VillainAnimator { get; init; }

    /// <summary>Animator of the villain after the first win, when he is ready for another battle.</summary>
    public Animator? VillainAfterWin { get; init; }

    /// <summary>Objects that exist only after the first win.</summary>
    public List<GameObject> VisibleAfterWin { get; init; } = [];

    /// <summary>The king's team, which appears after the first win and is happy.</summary>
    public List<BoardPiece> KingsTeam { get; init; } = [];

    /// <summary>Objects that exist only before the first win.</summary>
    public List<GameObject> VisibleBeforeWin { get; init; } = [];

    [Stored("finalBattleWon")] public bool FinalBattleWon { get; private set; }

    [Stored("wonCount")] public int WonCount { get; private set; }

    protected override void OnStarted()
    {
        FinalBattle.BattleEnded += FinalBattleEnd;
        Refresh(FinalBattleWon);
        RefreshBattleDifficulty();
        // The game may have been closed after the win, but before the battle had ended.
        if (FinalBattle.IsWon && !FinalBattleWon) FinalBattleEnd(won: true);
    }

    protected override void OnDestroyed() => FinalBattle.BattleEnded -= FinalBattleEnd;

    private void FinalBattleEnd(bool won)
    {
        if (won) WonCount++;
        RefreshBattleDifficulty();
        if (FinalBattleWon) return;
        if (won) world?.Finish();
        Refresh(won);
    }

    private void RefreshBattleDifficulty() =>
        FinalBattle.GameObject.Find<BattleOpponent>()?.SetRandomMoveProportion(MovesInBag, Math.Max(MovesInBag - 1 - WonCount, 0));

    private void Refresh(bool won)
    {
        FinalBattleWon = won;
        foreach (var gameObject in VisibleAfterWin) gameObject.Active = won && gameObject.Find<ICollectible>() is not { Picked: true };
        foreach (var piece in KingsTeam)
        {
            piece.GameObject.Active = won;
            if (won) piece.Mood = Mood.Happy;
        }
        foreach (var gameObject in VisibleBeforeWin) gameObject.Active = !won;
        if (won)
        {
            VillainAfterWin?.Set("Sad", true);
            KingAnimator?.Set("Competitive", false);
        }
        else
        {
            VillainAnimator?.Set("Competitive", true);
        }
    }
}
