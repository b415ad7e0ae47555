using Pawnhollow.Content;
using Pawnhollow.Galleries;

namespace Pawnhollow.Tests;

public sealed class PromotionTests
{
    /// <summary>The opponent begins and its pawn has only one move, so it is promoted at once.</summary>
    [Fact]
    public void Promotion_settings_on_map_choose_team_and_new_piece()
    {
        var legend = new BoardLegend().Ground('.', "beach/sand").Object('K', "Leader").Object('M', "black k").Object('p', "white p")
            .Object('+', "Promotion", definition => definition.With("team", "white").With("piece", "r"))
            .Object('-', "Promotion", definition => definition.With("piece", "king"));
        using var game = new TestGame(AllContent.Install);
        var scene = game.Load(new BoardScene(legend.Read("Beach", "...\n.K.\n..-") with
        {
            Rules = "World",
            SubBoards = [legend.Read("Battle", "...p\nM..+", new Cell(3, 1)) with { Rules = "Battle" }],
        }));
        Assert.Contains("\"piece\" is \"king\", expected q, r, b or n.", game.TakeSingleError());
        var ruler = Enter(game, scene);
        Assert.Equal("r", Assert.Single(ruler.GetSide(player: false)).PieceName);
        game.SavePicture("promotion-3-night-rook");
        game.ExpectNoFailures();
    }

    [Fact]
    public void Promoted_pawn_is_queen_until_battle_ends()
    {
        using var game = new TestGame(AllContent.Install, AllGalleries.Install);
        var scene = game.Load(nameof(FirstPromotion));
        var ruler = Enter(game, scene);
        game.SavePicture("promotion-1-before");
        Assert.Equal("k p", Army());
        var pawn = ruler.GetSide(player: true).Single(piece => piece.PieceName == "p");
        game.Tap(pawn.Cell);
        game.Step(5);
        game.Tap(new Cell(4, 3));
        game.Until(() => pawn.PieceName == "q");
        game.Wait(0.4);
        game.SavePicture("promotion-2-queen");
        Assert.All(pawn.GameObject.AllBelow<Puppet>(), puppet => Assert.Equal("pieces/queen", puppet.Drawing));
        // The promoted pawn moves like a queen. In the next battle it is a pawn again.
        game.Until(() => ruler.PlayerTurn, 20);
        game.Tap(pawn.Cell);
        game.Step(5);
        game.Tap(new Cell(3, 2));
        game.Until(() => pawn.Cell == new Cell(3, 2));
        game.Until(() => ruler.PlayerTurn, 20);
        game.RunOnMainThread(ruler.Leave);
        game.Until(() => !ruler.IsRunning && scene.Find<LeaderModeRules>()!.PlayerTurn, 20);
        Assert.Equal("k p", Army());
        game.ExpectNoFailures();

        string Army() => string.Join(' ', ruler.GetSide(player: true).Select(piece => piece.PieceName).Order());
    }

    /// <summary>Enters the battle beside the king and waits for the player's turn.</summary>
    private static BattleRuler Enter(TestGame game, Scene scene)
    {
        var ruler = scene.Find<BattleRuler>()!;
        game.Wait(0.5);
        game.Tap(new Cell(2, 1));
        game.Wait(1);
        game.Tap(new Cell(3, 1));
        game.Until(() => ruler.IsRunning && ruler.PlayerTurn, 20);
        return ruler;
    }
}
