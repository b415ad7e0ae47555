namespace Pawnhollow.Rules;

/// <summary>A cell of the world that leads into a battle, such as that before a grim guard.</summary>
public sealed class InteractorLaunchBattle : BoardPieceInteractor, IObjective
{
    public Board? BattleBoard { get; set; }

    /// <summary>The guard, whose flags show that it is about to fight, and that it fights.</summary>
    public Animator? GuardAnimator { get; set; }

    public string AnimStart { get; init; } = "Angry";

    public string AnimBack { get; init; } = "";

    /// <summary>Seconds from the announcement to the battle.</summary>
    public double WaitDuration { get; init; } = 3;

    /// <summary>Whether the way through the world leads over this cell. It does until the battle is won.</summary>
    public bool IsObjective(Cell cell) => cell == BoardPiece?.Cell && BattleBoard?.Ruler is BattleRuler { IsWon: false };

    public override async Task OnEnter(BoardPiece piece, Board board)
    {
        // Without anybody to play there, the child stays in the world.
        if (BattleBoard is not { Controller: { } controller } battle) return;
        var ruler = battle.Ruler;
        if (ruler is BattleRuler fight) fight.LastPlayerPosition = piece.GameObject.WorldPosition;
        ShowGuard(start: true, back: false);
        if (ruler is not null) await ruler.Publish(new PlayEvent.BoardApproached());
        await Seconds(WaitDuration);
        battle.Composite = false;
        board.Controller?.SetDownPlaySession();
        controller.LaunchSession();
        ShowGuard(start: false, back: true);
    }

    private void ShowGuard(bool start, bool back)
    {
        if (AnimBack.Length > 0) GuardAnimator?.Set(AnimBack, back);
        if (AnimStart.Length > 0) GuardAnimator?.Set(AnimStart, start);
    }
}
