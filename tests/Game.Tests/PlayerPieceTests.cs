using System.Numerics;
using Pawnhollow.Core;

namespace Pawnhollow.Tests;

/// <summary>Where the child comes back: the board of the saved place starts to play, and a lost place is mended.</summary>
public sealed class PlayerPieceTests
{
    [Theory]
    [InlineData(5, 0, "Cave", "5,0", 0)]
    [InlineData(2, 1, "Beach", "2,1", 0)]
    [InlineData(40, 40, "Beach", "0,1", 1)]
    public void ASavedPlaceIsFoundAgain(int x, int y, string board, string cell, int troubles)
    {
        using var game = new BoardGame(Boards(), game => game.Content.Add<RulesTemplate>("test", _ => new Thing("Rules")));
        game.Game.Do(() =>
        {
            var player = game.Leader.Thing.Get<BoardPiecePlayer>();
            player.ValidatedPosition = new Cell(x, y).Centre;
            player.OnAfterLoad();
        });
        var home = game.Scene.All<Board>().Single(one => one.Pieces.Contains(game.Leader));
        Assert.Equal((board, cell), (home.Thing.Name, game.Leader.Cell.ToString()));
        Assert.Equal([home], game.Scene.All<Board>().Where(one => one.Controller!.SetUpAtStart));
        Assert.Equal(troubles, game.Game.Failures.Count());
    }

    [Fact]
    public void TheNextGameBeginsWhereTheLastOneEnded()
    {
        var shelf = new Shelf();
        for (var visit = 0; visit < 2; visit++)
        {
            SaveSystem saves = new();
            using var game = new BoardGame(Boards(), game => game.Content.Add<RulesTemplate>("test", _ => new Thing("Rules")), game =>
            {
                game.Services.Bind<ISaveSerializer>().From(shelf);
                game.Services.Bind(saves);
                game.Scenes.Home.Add(new Thing("Saves", saves));
            });
            game.Game.Do(() => game.Leader.Thing.Add(new Saver("beach/1")));
            Assert.Equal(visit == 0 ? new Cell(0, 1) : new Cell(6, 0), game.Leader.Cell);
            game.Leader.Thing.Get<BoardPiecePlayer>().ValidatedPosition = new Cell(6, 0).Centre;
            game.Game.Do(saves.Save);
            game.Game.ExpectNoFailures();
        }
    }

    [Fact]
    public void AnEnemyWhoseBoardIsGonePlaysFromWhereItBegan()
    {
        using var game = new BoardGame(Boards(), game => game.Content.Add<RulesTemplate>("test", _ => new Thing("Rules")));
        var rook = game.PieceAt(2, 0);
        var enemy = new BoardPieceEnemy();
        game.Game.Do(() => rook.Thing.Add(enemy));
        game.Game.Step();
        game.Game.Do(() =>
        {
            rook.Cell = new Cell(30, 0);
            enemy.ValidatedPosition = new Vector2(30, 0);
            enemy.OnAfterLoad();
        });
        Assert.Equal(new Cell(2, 0), rook.Cell);
    }

    [Fact]
    public void EachNewSafePlaceIsToldOnce()
    {
        using var game = new BoardGame(Boards(), game => game.Content.Add<RulesTemplate>("test", _ => new Thing("Rules")));
        var told = 0;
        var player = game.Leader.Thing.Get<BoardPiecePlayer>();
        game.Scene.Services.Get<PlayerPieceSystem>().PlayerValidatedPositionChanged += _ => told++;
        game.Game.Do(() =>
        {
            player.Thing.Active = false;
            player.Thing.Active = true;
            player.ValidatedPosition = new Vector2(1, 0);
            player.ValidatedPosition = new Vector2(1, 0.000001f);
        });
        Assert.Equal(1, told);
    }

    private static BoardPlan Boards() => BoardGame.Read("K../..r", "test").With(BoardGame.Read("...", "test", "Cave", new Cell(4, 0)));

    private sealed class Shelf : ISaveSerializer
    {
        private Save kept = new();

        public void Serialize(Save save) => kept = save;

        public Save Deserialize() => kept;
    }
}
