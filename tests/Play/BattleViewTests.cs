using System.Numerics;
using Pawnhollow.Content;
using Pawnhollow.Galleries;
using Pawnhollow.Localisation;

namespace Pawnhollow.Tests;

/// <summary>Battles with their animations, played by taps.</summary>
public sealed class BattleViewTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install);

    private readonly BoardPiece king;
    private readonly LeaderModeRules world;

    public BattleViewTests()
    {
        var scene = game.Load(new FirstBattles());
        king = scene.Find<BoardPiecePlayer>()!.BoardPiece;
        world = scene.Find<LeaderModeRules>()!;
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void Battle_and_hunt_can_be_won_by_taps()
    {
        Walk(new(2, 5), new(2, 6), new(2, 7));
        var battle = Enter("Battle", new(3, 8));
        game.SavePicture("battle");
        game.Wait(0.6);
        game.SavePicture("battle-choose");
        Move(battle, new(4, 9), new(6, 9));
        game.SavePicture("battle-check");
        game.Until(() => battle.PlayerTurn);
        Move(battle, new(6, 9), new(6, 8));
        game.Until(() => battle.PlayerTurn);
        Move(battle, new(6, 8), new(7, 8));
        game.Until(() => world.PlayerTurn && king.Cell == new Cell(7, 8));
        game.SavePicture("battle-won");

        Walk(new(6, 8), new(5, 8), new(4, 7), new(3, 7), new(2, 6), new(2, 5), new(2, 4), new(2, 3));
        var hunt = Enter("Hunt", new(3, 2));
        Move(hunt, new(3, 1), new(4, 1));
        game.Until(() => hunt.PlayerTurn);
        Move(hunt, new(4, 1), new(4, 0));
        game.Until(() => hunt.PlayerTurn);
        Move(hunt, new(4, 0), new(7, 0));
        game.SavePicture("hunt-hug");
        game.Until(() => world.PlayerTurn && king.Cell == new Cell(7, 0), 20);
        game.ExpectNoFailures();
    }

    /// <summary>There is no cell behind the enemy. Children tap the face of a piece, not its feet.</summary>
    [Theory]
    [InlineData(0.05f)]
    [InlineData(0.5f)]
    public void Tap_on_head_of_piece_in_last_row_captures_it(float above)
    {
        var battle = Enter("Battle", new(1, 0), Load("R.p\nM.#"));
        game.Tap(new Cell(1, 0));
        game.Wait(0.3);
        game.SavePicture("battle-head");
        game.TapWorld(new Cell(3, 0).Centre + new Vector2(0, (0.5f + above) * Units.CellDepth));
        game.Until(() => battle.IsWon, 5);
        game.ExpectNoFailures();
    }

    /// <summary>The head overlaps the cell behind the piece, which is also a legal move.</summary>
    [Fact]
    public void Tap_on_head_of_selected_piece_does_not_move_it()
    {
        var battle = Enter("Battle", new(1, -1), Load("..#\nR.p\nM.#"));
        var rook = battle.GetSide(player: true).Single(piece => piece.PieceName == "r");
        for (var touches = 0; touches < 3; touches++)
        {
            game.TapWorld(rook.Cell.Centre + new Vector2(0, 0.6f));
            game.Wait(0.3);
            Assert.Equal((true, rook, new Cell(1, -1)), (battle.PlayerTurn, battle.Selected, rook.Cell));
        }
        game.Tap(new Cell(1, 0));
        game.Until(() => rook.Cell == new Cell(1, 0), 2);
        game.ExpectNoFailures();
    }

    /// <summary>
    /// The second tap counts as long as the hand is shown; later taps start again. The next battle begins without a pending first tap.
    /// </summary>
    [Fact]
    public void Leave_button_needs_second_tap_while_its_hint_is_shown()
    {
        Walk(new(2, 5), new(2, 6), new(2, 7));
        var battle = Enter("Battle", new(3, 8));
        game.Tap("leave");
        game.Wait(4.5);
        Assert.NotNull(game.Game.Input.Find("Touch again"));
        game.Wait(1.5);
        Assert.Null(game.Game.Input.Find("Touch again"));
        game.Tap("leave");
        game.Wait(4.5);
        Assert.True(battle.IsRunning);
        game.Tap("leave");
        game.Until(() => world.PlayerTurn, 5);
        Assert.False(battle.IsRunning);
        Enter("Battle", new(3, 8));
        Assert.Null(game.Game.Input.Find("Touch again"));
        game.Tap("leave");
        game.Wait(1);
        Assert.True(battle.IsRunning);
        game.ExpectNoFailures();
    }

    /// <summary>Above the window, it would show for a moment when the camera jumps.</summary>
    [Fact]
    public void Banner_is_invisible_while_it_is_rolled_up()
    {
        var banner = king.GameObject.Scene.Find<BattleFlagView>()!.GameObject;
        Walk(new(2, 5), new(2, 6), new(2, 7));
        Assert.Empty(banner.AllBelow<Visual>());
        Enter("Battle", new(3, 8));
        Assert.Equal(3, banner.AllBelow<Visual>().Count());
        game.Until(() => !banner.AllBelow<Visual>().Any(), 4);
        game.ExpectNoFailures();
    }

    [Theory, InlineData("Catch me!", false), InlineData("Attrape-moi si tu peux !", true)]
    public void Battle_title_shrinks_to_fit_its_banner(string title, bool isSmall)
    {
        var banner = king.GameObject.Scene.Find<BattleFlagView>()!;
        game.RunOnMainThread(() => banner.Title = title);
        var text = banner.GameObject.FindBelow<WorldText>(includeInactive: true)!;
        Assert.InRange(text.Bounds.Width * text.GameObject.Scale.X, 1, 228.1f);
        Assert.Equal(isSmall, text.GameObject.Scale.X < 1);
    }

    [Fact]
    public void Battle_title_and_speech_bubble_follow_language()
    {
        var locales = game.Game.Services.Get<LocaleManager>();
        Walk(new(2, 5), new(2, 6), new(2, 7));
        var battle = Enter("Battle", new(3, 8));
        game.RunOnMainThread(() => locales.SetLocaleUI("nb"));
        Assert.Equal("Kamp!", king.GameObject.Scene.Find<BattleFlagView>()!.Title);
        Move(battle, new(4, 9), new(6, 9));
        game.Until(() => king.GameObject.Scene.Find<ChessPieceBubble>()?.Title == "Sjakk!");
        game.RunOnMainThread(() => locales.SetLocaleUI("en"));
        Assert.Equal("Check!", king.GameObject.Scene.Find<ChessPieceBubble>()!.Title);
    }

    /// <summary>Loads a beach with a battle board below its right part. The board's top row begins beside the king.</summary>
    private Scene Load(string field)
    {
        var legend = new BoardLegend().Ground('.', "beach/sand").Object('#', "beach/rock-1").Object('K', "Leader")
            .Object('M', "black k").Object('R', "black r").Object('p', "white p");
        return game.Load(new BoardScene(legend.Read("Beach", "....\n....\nK") with
        {
            Rules = "World",
            SubBoards = [legend.Read("Battle", field, new Cell(1, -field.Count(letter => letter == '\n'))) with { Rules = "Battle" }],
        }));
    }

    private void Walk(params Cell[] way)
    {
        foreach (var cell in way)
        {
            game.Tap(cell);
            game.Until(() => king.Cell == cell && world.PlayerTurn);
        }
    }

    /// <summary>Steps onto a battle board. The player's first turn must begin within two seconds.</summary>
    private BattleRuler Enter(string name, Cell cell, Scene? scene = null)
    {
        var battle = (scene ?? king.GameObject.Scene).All<BattleRuler>().Single(one => one.BattleBoard.GameObject.Name == name);
        game.Tap(cell);
        game.Until(() => battle.BattleBoard.Controller!.CurrentState == BoardController.State.SettingUp);
        game.Until(() => battle.PlayerTurn, 2);
        return battle;
    }

    private void Move(BattleRuler battle, Cell from, Cell to)
    {
        game.Tap(from);
        game.Wait(0.3);
        game.Tap(to);
        game.Until(() => !battle.PlayerTurn);
        game.Wait(2);
    }
}
