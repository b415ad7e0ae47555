/*
 * Drives a BoardController through the life of its play sessions: launch, turns, set-down, forced
 * end and hand-over to another board. The nested Ruler writes "set up", "play" and "set down" into
 * a list that it shares with the test, so most assertions compare the order of these calls. Start
 * registers such a ruler as the rules of a small board. A test then changes the session by
 * RunOnMainThread, lets frames pass with Step, Wait or Until, and only then looks at the list and
 * at the controller.
 */
namespace Pawnhollow.Tests;

public sealed class PlaySessionTests
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so the list starts empty every
    /// time.
    /// </summary>
    private readonly List<string> steps = [];

    [Fact]
    public void BoardController_queues_only_latest_tap()
    {
        // This turn leaves its move in Moves, so the controller calls Play again and again. At 0.2
        // seconds a turn, one second gives about five calls, and the range of 4 to 6 below leaves
        // room for frame rounding.
        var ruler = new Ruler(steps) { Turn = _ => Seconds(0.2).AsTask() };
        using var game = Start(ruler);
        game.Game.Until(() => Controller(game).CurrentState == BoardController.State.Playing);
        // No frame passes between the two taps, so both arrive before a turn can use the first
        // one. The second has to replace it.
        game.Tap(1, 0);
        game.Tap(2, 0);
        Assert.Equal(new Cell(2, 0).Centre, Assert.Single(Controller(game).Moves));
        game.Game.Wait(1);
        Assert.InRange(steps.Count(step => step == "play"), 4, 6);

        game.Game.RunOnMainThread(() => Controller(game).SetDownPlaySession());
        game.Game.Until(() => !Controller(game).Enabled);
        Assert.Equal(["set up", "set down"], steps.Where(step => step != "play"));
        // The old move is still queued. Without clearing it, the last check couldn't tell whether
        // the new tap was ignored.
        Controller(game).Moves.Clear();
        game.Tap(1, 0);
        Assert.Empty(Controller(game).Moves);
    }

    [Theory]
    [InlineData("fails")]
    [InlineData("waits for somebody who dies")]
    public void Player_gets_turn_back_when_ruler_fails_or_hangs(string how)
    {
        var turns = 0;
        var ruler = new Ruler(steps);
        using var game = Start(ruler);
        // The turn is set only after the start because it needs the game to find the enemy.
        ruler.Turn = async session =>
        {
            // Removes the move that started this turn, so that a second turn can only come from
            // the second tap.
            session.Moves.Clear();
            ruler.TakeTurn();
            // The second turn ends at once. It only has to show that the player's tap is accepted
            // again.
            if (++turns > 1) return;
            await Frame();
            if (how == "fails") throw new InvalidOperationException("the ruler broke");
            // The enemy is destroyed while its work of one second is still pending, and the turn
            // awaits exactly that work.
            var enemy = game.PieceAt(2, 0);
            var work = enemy.Run(async () => await Seconds(1));
            enemy.GameObject.Destroy();
            await work;
        };
        game.Game.Step(5);
        game.Tap(1, 0);
        // The ruler itself only ever sets PlayerTurn to false, so a true value after the first
        // turn means that the player got the turn back from outside the ruler.
        game.Game.Until(() => turns == 1 && ruler.PlayerTurn);
        game.Tap(1, 0);
        game.Game.Until(() => turns == 2);
        // Both cases have to leave a failure that contains the name of the rules object made in
        // Start.
        Assert.Contains(game.Game.Failures, line => line.Contains("Rules") && line.Contains("k_player"));
    }

    [Fact]
    public void Session_forced_down_in_its_turn_is_set_down()
    {
        var ruler = new Ruler(steps);
        using var game = Start(ruler);
        ruler.Turn = async session =>
        {
            // Ends the session from inside its own turn. If the turn went on after the next frame,
            // "never" would appear in the list, and the exact comparison below would fail.
            session.ForceDownPlaySession();
            await Frame();
            steps.Add("never");
        };
        game.Game.Step(5);
        game.Tap(1, 0);
        game.Game.Until(() => !Controller(game).Enabled);
        Assert.Equal(["set up", "play", "set down"], steps);

        ruler.Turn = _ => Task.CompletedTask;
        // The set-down now takes half a second, and the next launch follows the forced end without
        // a frame between them. After one second the controller must still be enabled: the end of
        // the old session must not switch off the new one.
        ruler.SetDownTime = 0.5;
        game.Game.RunOnMainThread(() => Controller(game).LaunchSession());
        game.Game.Step(5);
        game.Game.RunOnMainThread(() => Controller(game).ForceDownPlaySession());
        game.Game.RunOnMainThread(() => Controller(game).LaunchSession());
        game.Game.Wait(1);
        Assert.True(Controller(game).Enabled);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(5)]
    public void Relaunched_session_still_receives_taps(int framesLater)
    {
        using var game = Start(new Ruler(steps));
        game.Game.Step(framesLater);
        game.Game.RunOnMainThread(() => Controller(game).LaunchSession());
        game.Game.Wait(1);
        // Launching over a running session first sets that one down, even if it was launched in
        // the same frame.
        Assert.Equal(["set up", "set down", "set up"], steps);
        game.Tap(1, 0);
        game.Game.Until(() => steps[^1] == "play");
    }

    [Fact]
    public void Session_without_set_up_continues_the_previous_one()
    {
        using var game = Start(new Ruler(steps));
        // The flag concerns the end of the session launched here, not of the one it replaces. So
        // the first session is still set down, while the next launch, with setUp false, adds
        // neither "set down" nor "set up".
        game.Game.RunOnMainThread(() => Controller(game).LaunchSession(setDown: false));
        game.Game.Wait(1);
        game.Game.RunOnMainThread(() => Controller(game).LaunchSession(setUp: false));
        game.Game.Wait(1);
        game.Tap(1, 0);
        game.Game.Until(() => steps[^1] == "play");
        // Only the first four entries are compared, because the tap stays queued and more turns
        // may follow.
        Assert.Equal(["set up", "set down", "set up", "play"], steps.Take(4));
    }

    /// <summary>Launches the sessions in the same frame, or while the first one is still being set up or set down.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(20)]
    public void LaunchSession_called_repeatedly_starts_only_last_session(int framesBetween)
    {
        using var game = Start(new Ruler(steps) { SetDownTime = 1 });
        game.Game.Step(5);
        for (var i = 0; i < 3; i++)
        {
            game.Game.RunOnMainThread(() => Controller(game).LaunchSession());
            game.Game.Step(framesBetween);
        }
        game.Game.Wait(2);
        // The start and the loop make four launches, but only the first and the last session are
        // set up, and there is a single set-down. The launches between them leave no trace.
        Assert.Equal(["set up", "set down", "set up"], steps);
        game.Tap(1, 0);
        game.Game.Until(() => steps[^1] == "play");
    }

    [Fact]
    public void Session_moves_from_one_board_to_another()
    {
        // The cave's ruler gets a list of its own, so steps holds only the calls for the first
        // board.
        var cave = new Ruler([]);
        using var game = new BoardGame(BoardGame.Read("K.", "test").With(BoardGame.Read("..", "cave", "Cave", new Cell(2, 0))), game =>
        {
            game.Content.Add<RulesTemplate>("test", _ => new GameObject("Rules", new Ruler(steps)));
            game.Content.Add<RulesTemplate>("cave", _ => new GameObject("Rules", cave));
        });
        game.Game.Step(5);
        game.Game.RunToEnd(() => HandOver(game.Board, game.Find("Cave")));
        game.Game.Step(5);
        Assert.Equal(["set up", "set down"], steps);
        Assert.Equal(BoardController.State.Playing, game.Find("Cave").Controller!.CurrentState);
        Assert.False(Controller(game).Enabled);
    }

    /// <summary>Stepping into a cave activates its board. A door, which switches the boards itself, leads back.</summary>
    [Fact]
    public void Board_becomes_active_when_player_enters_or_returns()
    {
        // The cave begins at 2,0, directly beside the beach, which has the cells 0,0 and 1,0. The
        // second walk therefore taps a cell of the other board.
        using var game = new BoardGame(BoardGame.Read("K.", "World").With(BoardGame.Read("...", "World", "Cave", new Cell(2, 0))));
        var (beach, cave) = (game.Board, game.Find("Cave"));
        Walk(beach, new Cell(1, 0));
        Walk(beach, new Cell(2, 0));
        game.Game.Until(() => !beach.Controller!.Enabled);
        Walk(cave, new Cell(3, 0));
        Assert.Equal((false, true), (beach.ContainsPiece(game.PlayerPiece), cave.ContainsPiece(game.PlayerPiece)));

        // The piece is moved by hand while the cave's session is still active. The hand-over that
        // follows has to bring it back into the beach's list of pieces.
        game.Game.RunOnMainThread(() => game.PlayerPiece.GameObject.WorldPosition = new Cell(1, 0).Centre);
        game.Game.RunToEnd(() => HandOver(cave, beach));
        Walk(beach, new Cell(0, 0));
        Assert.Equal((true, false), (beach.ContainsPiece(game.PlayerPiece), cave.ContainsPiece(game.PlayerPiece)));
        game.Game.ExpectNoFailures();

        void Walk(Board board, Cell to)
        {
            // Waits until this board is playing and it is the player's turn, so the tap isn't made
            // too early. This also checks that the expected board became the active one.
            game.Game.Until(
                () => board.Controller!.CurrentState == BoardController.State.Playing && board.Ruler!.PlayerTurn);
            game.Tap(to.X, to.Y);
            game.Game.Until(() => game.PlayerPiece.Cell == to);
        }
    }

    /// <summary>Ends the session on one board and launches one on the other, as a door does.</summary>
    private static async Task HandOver(Board from, Board to)
    {
        // The set-down is awaited first, so the new session starts only after the old one has
        // ended.
        await from.Controller!.SetDown();
        to.Controller!.LaunchSession();
    }

    private static BoardController Controller(BoardGame game) => game.Board.Controller!;

    /// <summary>
    /// The king stands on 0,0 and the enemy on 2,0. The test keeps the ruler that it passes in and
    /// can change its Turn and SetDownTime while the game runs.
    /// </summary>
    private static BoardGame Start(Ruler ruler) =>
        new(BoardGame.Read("K.p", "test"), game => game.Content.Add<RulesTemplate>("test", _ => new GameObject("Rules", ruler)));

    private sealed class Ruler(List<string> steps) : BoardRuler
    {
        public Func<BoardController, Task> Turn { get; set; } = _ => Task.CompletedTask;

        public double SetDownTime { get; set; }

        public void TakeTurn() => PlayerTurn = false;

        public override Task SetUp(BoardController session)
        {
            steps.Add("set up");
            // Makes the first piece of the player's team the current one. First throws if the
            // board has no such piece, so each drawing used with this ruler needs a king.
            session.Switcher.SetCurrentPiece(session.Board.Pieces.First(piece => piece.Team == "player"), configure: false);
            return Task.CompletedTask;
        }

        public override Task Play(BoardController session)
        {
            // Noted before the turn runs, so a turn that fails or hangs is counted too.
            steps.Add("play");
            return Turn(session);
        }

        public override async Task SetDown(BoardController session)
        {
            // Noted at the beginning: "set down" in the list doesn't mean that the set-down is
            // over.
            steps.Add("set down");
            await Seconds(SetDownTime);
        }
    }
}
