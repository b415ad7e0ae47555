namespace Pawnhollow.Rules;

/// <summary>
/// The place of the last battle. With each win the other side plays better there, and with the first one the place changes
/// for good: the sulking villain makes room for the happy king and his team.
/// </summary>
[Stored("Fortress")]
public sealed class Fortress : Component
{
    /// <summary>Of so many moves of the other side, some are made at random: one less after each win.</summary>
    private const int MovesInBag = 5;

    [Inject(Optional = true)] private IWorldPart? world = null;

    public BattleRuler FinalBattle { get; set; } = null!;

    public Animator? KingAnimator { get; init; }

    /// <summary>The villain before the first win.</summary>
    public Animator? VillainAnimator { get; init; }

    /// <summary>The villain afterwards, ready for another game.</summary>
    public Animator? VillainAfterwards { get; init; }

    /// <summary>What is there after the first win.</summary>
    public List<GameObject> ThereAfterwards { get; init; } = [];

    /// <summary>The king's team, which is happy after the first win.</summary>
    public List<BoardPiece> KingsTeam { get; init; } = [];

    /// <summary>What is there before the first win.</summary>
    public List<GameObject> ThereBefore { get; init; } = [];

    [Stored("finalBattleWon")] public bool FinalBattleWon { get; private set; }

    [Stored("wonCount")] public int WonCount { get; private set; }

    protected override void OnStarted()
    {
        FinalBattle.BattleEnded += FinalBattleEnd;
        Refresh(FinalBattleWon);
        RefreshBattleDifficulty();
        // The game may have been closed between the victory and its celebration.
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
        FinalBattle.GameObject.Find<HuntSubRules>()?.SetRandomMoveProportion(MovesInBag, Math.Max(MovesInBag - 1 - WonCount, 0));

    private void Refresh(bool won)
    {
        FinalBattleWon = won;
        foreach (var gameObject in ThereAfterwards) gameObject.Active = won && gameObject.Find<ICollectible>() is not { Picked: true };
        foreach (var piece in KingsTeam)
        {
            piece.GameObject.Active = won;
            if (won) piece.Mood = Mood.Happy;
        }
        foreach (var gameObject in ThereBefore) gameObject.Active = !won;
        if (won)
        {
            VillainAfterwards?.Set("Sad", true);
            KingAnimator?.Set("Competitive", false);
        }
        else
        {
            VillainAnimator?.Set("Competitive", true);
        }
    }
}
