using System.Numerics;
using Pawnhollow.Content;
using Pawnhollow.Galleries;

namespace Pawnhollow.Tests;

/// <summary>The camera follows the player's piece and moves between boards smoothly at any frame rate.</summary>
public sealed class CameraTests
{
    /// <summary>Maximum acceleration, in world units per second squared. That of an abrupt start is ten times as much.</summary>
    private const float MaxAcceleration = 70;

    [Fact]
    public void Camera_follows_same_path_at_30_and_60_fps()
    {
        var (slow, fast) = (Follow(30), Follow(60));
        for (var i = 0; i < slow.Length; i++) Assert.InRange(Vector3.Distance(slow[i], fast[2 * i]), 0, 0.15f);
        // The camera had moved ahead already, to show the rook's moves. From there it never moves back.
        Assert.InRange(fast[^1].X - fast[0].X, 1.5f, 4);
        Assert.All(fast.Zip(fast.Skip(1)), pair => Assert.InRange(pair.Second.X - pair.First.X, -0.0002f, 0.1f));
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    public void Camera_moves_to_next_board_without_jerk(int frames)
    {
        using var child = new BeachPlayer();
        child.PlacePieceAt("21,16");
        var film = new Film(child.Game, frames);
        foreach (var place in "22,16 23,16 24,16 25,16 25,15 25,14 25,13 25,12 26,11 26,10 25,9 24,8".Split(' '))
        {
            while (!child.World.PlayerTurn) film.Run(1.0 / frames);
            child.Game.RunOnMainThread(() => child.Scene.Find<Board>()!.Touch(BeachPlayer.At(place).Centre));
            film.Run(0.1);
        }
        film.Run(2);
        Assert.InRange(Vector3.Distance(film.Places[0], film.Places[^1]), 5, 20);
        film.ExpectNoJerk();
    }

    /// <summary>The next cell no longer moves on the screen when the player's turn begins.</summary>
    [Theory]
    [InlineData("r", "21,9", "17,9")]
    [InlineData("q", "26,13", "26,11")]
    public void Camera_has_arrived_when_player_turn_begins(string piece, string from, string to)
    {
        using var child = new BeachPlayer();
        Stand(child, piece, from);
        child.Step(to);
        var there = child.Game.Game.Display.Camera!.GameObject.WorldPosition;
        child.Game.Wait(2);
        Assert.InRange(Vector2.Distance(there, child.Game.Game.Display.Camera.GameObject.WorldPosition), 0, 0.2f);
    }

    /// <summary>At the second tap another cell is at this screen position, because the camera is moving to the next board.</summary>
    [Fact]
    public void Double_tap_targets_same_cell_while_camera_moves()
    {
        using var child = new BeachPlayer();
        Stand(child, "r", "10,9");
        var place = child.Game.Game.Display.Camera!.ToScreen(BeachPlayer.At("9,9").Centre);
        child.Game.Tap(place);
        child.Game.Wait(0.27);
        child.Game.Tap(place);
        Assert.NotEqual(BeachPlayer.At("9,9"), Cell.At(child.Game.Game.Display.Camera.ToWorld(place)));
        child.Game.Wait(3);
        Assert.Equal(BeachPlayer.At("9,9"), child.PlayerPiece.Cell);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    public void Camera_reverses_without_jerk_if_map_closes_at_once(int frames)
    {
        using var game = new TestGame(AllContent.Install, AllGalleries.Install);
        var film = Start(game, frames);
        var map = game.Game.Scenes.Active!.Services.Get<MapView>();
        foreach (var seconds in (double[])[1, 0.37, 0.4, 1.4, 1.4])
        {
            film.Run(seconds);
            game.RunOnMainThread(map.IsOpen ? map.Close : map.Open);
        }
        Assert.InRange(film.Places.Max(place => place.Z), 8.9f, 9.1f);
        film.ExpectNoJerk();
    }

    [Fact]
    public void Camera_moves_to_battle_and_back_without_jerk()
    {
        using var child = new BeachPlayer();
        child.PlacePieceAt("10,2");
        var film = new Film(child.Game, 30);
        child.Game.RunOnMainThread(() => child.Scene.Find<Board>()!.Touch(BeachPlayer.At("11,2").Centre));
        film.Run(1);
        child.Game.RunOnMainThread(() => child.Scene.Find<Board>()!.Touch(BeachPlayer.At("12,2").Centre));
        film.Run(5);
        var battle = child.Battle!;
        child.Game.RunOnMainThread(battle.Leave);
        film.Run(5);
        Assert.False(battle.IsRunning);
        film.ExpectNoJerk();
    }

    /// <summary>The camera of the battle is inactive while the window changes.</summary>
    [Fact]
    public void Repeated_battle_fits_into_window_turned_upright()
    {
        using var child = new BeachPlayer();
        child.PlacePieceAt("18,2");
        child.EnterBattle("19,2");
        child.GiveUpBattle();
        child.Game.Game.Display.Resize(720, 1280);
        child.EnterBattle("19,2");
        child.Game.Wait(1);
        child.Game.SavePicture("battle-upright");
        Assert.All(child.Battle!.BattleBoard.Navigation, cell => Assert.InRange(child.Game.Game.Display.Camera!.ToScreen(cell.Centre).X, 0, 720));
    }

    private static void Stand(BeachPlayer child, string piece, string place)
    {
        child.PlacePieceAt(place);
        child.Game.RunOnMainThread(() => child.Scene.Find<Board>()!.Controller!.Switcher.SwitchPiece(piece));
        child.Game.Wait(2);
    }

    private static Vector3[] Follow(int frames)
    {
        using var game = new TestGame(AllContent.Install, AllGalleries.Install);
        var film = Start(game, frames);
        film.Run(3);
        Assert.Equal(new Cell(12, 3), game.Game.Scenes.Active!.Find<BoardPiecePlayer>()!.BoardPiece.Cell);
        film.ExpectNoJerk();
        return [.. film.Places];
    }

    /// <summary>Starts a long move of a rook.</summary>
    private static Film Start(TestGame game, int frames)
    {
        var board = game.Load(nameof(FirstMap)).Find<Board>()!;
        game.Step(frames, 1.0 / frames);
        game.RunOnMainThread(() => board.Controller!.Switcher.SwitchPiece("r"));
        game.Step(frames / 2, 1.0 / frames);
        game.RunOnMainThread(() => board.Touch(new Cell(12, 3).Centre));
        return new Film(game, frames);
    }

    /// <summary>Records the camera's position and visible size in each frame.</summary>
    private sealed class Film(TestGame game, int frames)
    {
        public List<Vector3> Places { get; } = [];

        public void Run(double seconds)
        {
            for (var i = 0; i < Math.Round(seconds * frames); i++)
            {
                var camera = game.Game.Display.Camera!;
                Places.Add(new Vector3(camera.GameObject.WorldPosition, camera.Size));
                game.Step(1, 1.0 / frames);
            }
        }

        public void ExpectNoJerk()
        {
            Vector3[] speeds = [.. Places.Zip(Places.Skip(1), (from, to) => (to - from) * frames)];
            Assert.All(speeds.Zip(speeds.Skip(1)), pair => Assert.InRange(Vector3.Distance(pair.First, pair.Second) * frames, 0, MaxAcceleration));
        }
    }
}
