namespace Pawnhollow.Rules;

/// <summary>Starts a battle when a piece stops on its cell, such as the one in front of a guard.</summary>
public sealed class InteractorLaunchBattle : BoardPieceInteractor, IObjective
{
    public Board? BattleBoard { get; set; }

    /// <summary>
    /// The guard's animator. Its flag <see cref="AnimStart"/> is set while the battle is announced, <see cref="AnimBack"/> once it begins.
    /// </summary>
    public Animator? GuardAnimator { get; set; }

    public string AnimStart { get; init; } = "Angry";

    public string AnimBack { get; init; } = "";

    /// <summary>Time between the announcement and the battle, in seconds.</summary>
    public double WaitDuration { get; init; } = 3;

    /// <summary>Whether the battle may start now. If not, the cell is like any other.</summary>
    public Func<bool> CanLaunch { get; set; } = () => true;

    /// <summary>Whether hints lead the player to this cell. They do until the battle is won.</summary>
    public bool IsObjective(Cell cell) => cell == BoardPiece?.Cell && BattleBoard?.Ruler is BattleRuler { IsWon: false };

    public override async Task OnEnter(BoardPiece piece, Board board)
    {
        // A board without a controller can't be played, so the player stays in the world.
        if (BattleBoard is not { Controller: { } controller } battle || !CanLaunch()) return;
        var ruler = battle.Ruler;
        if (ruler is BattleRuler battleRuler) battleRuler.LastPlayerPosition = piece.GameObject.WorldPosition;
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
