/*
 * Checks what happens to positions when a game is loaded or restarted, for the player and for an
 * enemy, and which events PlayerPieceSystem raises. Start builds two separate boards that share
 * one system of coordinates, so a cell alone decides to which board a piece belongs. The tests set
 * a position by hand and call OnAfterLoad, as if a saved game had just been read, or restart the
 * whole game with a Saver attached.
 */
using System.Numerics;
using Pawnhollow.Core;

namespace Pawnhollow.Tests;

/// <summary>Restoring the player's position: the board of the saved cell becomes active, and an invalid cell is replaced.</summary>
public sealed class PlayerPieceTests
{
    /// <summary>
    /// 5,0 lies in the cave and 2,1 on the beach. 40,40 is on neither board, so the piece is put on
    /// its first cell, 0,1, and one failure is reported.
    /// </summary>
    [Theory]
    [InlineData(5, 0, "Cave", "5,0", 0)]
    [InlineData(2, 1, "Beach", "2,1", 0)]
    [InlineData(40, 40, "Beach", "0,1", 1)]
    public void Saved_player_position_is_restored_or_replaced_if_invalid(int x, int y, string board, string cell, int troubles)
    {
        using var game = Start();
        game.Game.RunOnMainThread(() =>
        {
            var player = game.PlayerPiece.GameObject.Get<BoardPiecePlayer>();
            player.ValidatedPosition = new Cell(x, y).Centre;
            player.OnAfterLoad();
        });
        // Single throws if the piece is listed on two boards or on none, so the old board must
        // have let it go.
        var home = game.Scene.All<Board>().Single(one => one.Pieces.Contains(game.PlayerPiece));
        Assert.Equal((board, cell), (home.GameObject.Name, game.PlayerPiece.Cell.ToString()));
        Assert.Equal([home], game.Scene.All<Board>().Where(one => one.Controller!.SetUpAtStart));
        Assert.Equal(troubles, game.Game.Failures.Count());
    }

    [Fact]
    public void Player_position_is_kept_after_restart()
    {
        using var game = Start();
        Assert.Equal(new Cell(0, 1), Remember());
        game.PlayerPiece.GameObject.Get<BoardPiecePlayer>().ValidatedPosition = new Cell(6, 0).Centre;
        game.Restart();
        Assert.Equal(new Cell(6, 0), Remember());
        game.Game.ExpectNoFailures();

        Cell Remember()
        {
            // Both calls use the same key, so the second one finds what was saved before the
            // restart. The cell is read only after the Saver was added.
            game.Game.RunOnMainThread(() => game.PlayerPiece.GameObject.Add(new Saver("beach/1")));
            return game.PlayerPiece.Cell;
        }
    }

    [Fact]
    public void Enemy_with_invalid_saved_position_returns_to_start_cell()
    {
        using var game = Start();
        var rook = game.PieceAt(2, 0);
        var enemy = new BoardPieceEnemy();
        game.Game.RunOnMainThread(() => rook.GameObject.Add(enemy));
        // Lets a frame pass while the rook is still on 2,0, the cell to which it has to return.
        game.Game.Step();
        game.Game.RunOnMainThread(() =>
        {
            // 30,0 is on no board. The positions are refreshed while the rook is there, so
            // OnAfterLoad has to deal with an invalid one.
            rook.Cell = new Cell(30, 0);
            game.Scene.Services.Get<BoardPieceEnemySystem>().RefreshEnemiesPositions();
            enemy.OnAfterLoad();
        });
        Assert.Equal(new Cell(2, 0), rook.Cell);
    }

    /// <summary>The piece is the same after a battle, which hides and shows it.</summary>
    [Fact]
    public void PlayerPieceSystem_raises_events_only_for_real_changes()
    {
        using var game = Start();
        var told = 0;
        var player = game.PlayerPiece.GameObject.Get<BoardPiecePlayer>();
        var players = game.Scene.Services.Get<PlayerPieceSystem>();
        // The different amounts show which event was raised: 1 is a single change of position,
        // while 11 would mean that the player was also set anew.
        players.PlayerSet += _ => told += 10;
        players.PlayerValidatedPositionChanged += _ => told++;
        game.Game.RunOnMainThread(() =>
        {
            player.GameObject.Active = false;
            player.GameObject.Active = true;
            player.ValidatedPosition = new Vector2(1, 0);
            // Differs from the position before by only 0.000001, which must not count as a change.
            player.ValidatedPosition = new Vector2(1, 0.000001f);
        });
        Assert.Equal(1, told);
    }

    /// <summary>
    /// Rows are drawn from the top, so the king is on 0,1 and the rook on 2,0. The cave covers 4,0
    /// to 6,0, and column 3 belongs to no board.
    /// </summary>
    private static BoardGame Start() => new(
        BoardGame.Read("K../..r", "test").With(BoardGame.Read("...", "test", "Cave", new Cell(4, 0))),
        game => game.Content.Add<RulesTemplate>("test", _ => new GameObject("Rules")));
}
