namespace Pawnhollow;

/// <summary>A cell of the world that leads into a battle, such as that before a grim guard.</summary>
public sealed class InteractorLaunchBattle : BoardPieceInteractor
{
    [Inject(Optional = true)] private BattleViewSystem? battleView = null;

    public Board? BattleBoard { get; set; }

    /// <summary>The guard, whose flags show that it is about to fight, and that it fights.</summary>
    public Animator? VemlorAnimator { get; set; }

    public string AnimStart { get; init; } = "Angry";

    public string AnimBack { get; init; } = "";

    /// <summary>Seconds from the announcement to the battle.</summary>
    public double WaitDuration { get; init; } = 3;

    public override async Task OnEnter(BoardPiece piece, Board board)
    {
        // Without anybody to play there, the child stays in the world.
        if (BattleBoard is not { Controller: { } controller } battle) return;
        if (battle.Ruler is BattleRuler ruler) ruler.LastPlayerPosition = piece.Thing.WorldPosition;
        ResetVemlorState(start: true, back: false);
        if (battleView is not null) await battleView.DisplayBattle(true);
        await Seconds(WaitDuration);
        battle.Composite = false;
        board.Controller?.SetDownPlaySession();
        controller.LaunchSession();
        ResetVemlorState(start: false, back: true);
    }

    private void ResetVemlorState(bool start, bool back)
    {
        if (AnimBack.Length > 0) VemlorAnimator?.Set(AnimBack, back);
        if (AnimStart.Length > 0) VemlorAnimator?.Set(AnimStart, start);
    }
}
