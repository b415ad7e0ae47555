using System.Numerics;
using Pawnhollow.Content;
using Pawnhollow.Core;
using Pawnhollow.Galleries;
using Pawnhollow.Scenes;

namespace Pawnhollow.Tests;

/// <summary>Open gates lead to other boards and to the next part of the world.</summary>
public sealed class GateTests : IDisposable
{
    private static readonly World Story = new("Story", [new(new SceneField("Stretch 0")), new(new SceneField("Stretch 1"))]);

    private readonly TestGame game = new(AllContent.Install, AllGalleries.Install, InventorySaveTests.AddSaves, game =>
    {
        game.Services.Unbind<WorldSettings>();
        game.Services.Bind(new WorldSettings(Story));
        game.Services.Bind(new OpenQuestion()).As<IRateApp>();
        game.Content.Add<ObjectTemplate>("rated exit", _ => new GameObject("Exit", new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true },
            new BoardWorldTransitionerTriggeringRateApp()));
        game.Content.Add<SceneTemplate>("Stretch 0", new Stretch(0));
        game.Content.Add<SceneTemplate>("Stretch 1", new Stretch(1));
    });

    private Scene Scene => game.Game.Scenes.Active!;

    private BoardPiece King => Scene.Find<BoardPiecePlayer>(includeInactive: true)!.BoardPiece;

    public void Dispose() => game.Dispose();

    [Fact]
    public void Cave_connects_both_ends_of_beach()
    {
        game.Load(nameof(FirstCave));
        game.Wait(0.5);
        Walk(new Cell(1, 1));
        game.SavePicture("ways-1-beach");
        Enter(new(2, 2), new(12, 2));
        game.SavePicture("ways-2-cave");
        // Out again, and through the cave.
        Walk(new Cell(13, 1));
        Enter(new(12, 2), new(2, 2));
        Walk(new Cell(1, 1));
        Enter(new(2, 2), new(12, 2));
        Walk(new(13, 1), new(14, 1), new(15, 1), new(16, 1));
        Enter(new(17, 2), new(4, 2));
        game.SavePicture("ways-3-other-end");
        Walk(new Cell(5, 1));
        game.ExpectNoFailures();
    }

    [Fact]
    public void Player_resumes_in_cave_after_scene_reload()
    {
        game.Load(nameof(FirstCave));
        game.Wait(0.5);
        Walk(new Cell(1, 1));
        Enter(new(2, 2), new(12, 2));
        game.RunOnMainThread(() => game.Game.Services.Get<SaveSystem>().Save());
        game.Load(nameof(FirstCave));
        game.Wait(1);
        game.SavePicture("ways-5-begun-again");
        Assert.Equal(new Cell(12, 2), King.Cell);
        Assert.False(Scene.All<Board>().Single(board => board.GameObject.Name == "Beach").GameObject.Child("Layers")!.Active);
        Walk(new Cell(13, 1));
        Enter(new(12, 2), new(2, 2));
        Walk(new Cell(1, 1));
        game.ExpectNoFailures();
    }

    /// <summary>Taps also during a move and while the screen is covered.</summary>
    [Fact]
    public void Random_taps_at_gates_leave_piece_visible_and_movable()
    {
        game.Load(nameof(FirstCave));
        var random = new Random(2);
        var seen = new HashSet<string>();
        for (var tap = 0; tap < (LongTests.IsWanted ? 5000 : 300); tap++)
        {
            Cell[] gates = [.. Scene.All<BoardTransitioner>().Select(gate => Cell.At(gate.GameObject.WorldPosition))
                .Where(gate => Math.Abs(gate.X - King.Cell.X) < 4)];
            if (gates.Length > 0 && random.Next(3) == 0) game.Tap(random.GetItems(gates, 1)[0]);
            else game.Tap(new Vector2(random.Next(300, 1000), random.Next(150, 500)));
            game.Step(random.Next(1, 60));
            seen.Add($"{King.Cell}");
        }
        var fade = Scene.Services.Get<BoardTransitionFadeSystem>();
        game.Until(() => !fade.IsBusy && Scene.All<LeaderModeRules>().Any(rules => rules.PlayerTurn));
        game.Wait(2);
        game.SavePicture("ways-4-wild");
        Assert.True(game.Game.Display.Camera!.View.Contains(King.GameObject.WorldPosition.X, King.GameObject.WorldPosition.Y));
        Assert.Contains(seen, cell => cell.StartsWith("15,"));
        var before = King.Cell;
        foreach (var step in (Cell[])[new(1, 0), new(-1, 0), new(0, -1)])
        {
            game.Tap(before + step);
            game.Wait(1);
            if (King.Cell != before) break;
        }
        Assert.NotEqual(before, King.Cell);
        game.ExpectNoFailures();
    }

    [Fact]
    public void Gate_leads_to_next_chunk_of_world()
    {
        var worlds = game.Load(nameof(ProfileContext)).Services.Get<WorldSystem>();
        game.RunToEnd(() => worlds.Continue().Loaded());
        game.Wait(1);
        Walk(new(1, 0), new(2, 0));
        game.WaitForExternal(() => Scene.Name == "Stretch 1");
        game.ExpectNoFailures();
    }

    /// <summary>The family closes the game while adults are asked for a rating. If the piece resumed in the gate, nothing would lead on.</summary>
    [Fact]
    public void Player_resumes_before_gate_that_asks_for_rating()
    {
        var worlds = game.Load(nameof(ProfileContext)).Services.Get<WorldSystem>();
        game.RunToEnd(() => worlds.Continue().Loaded());
        game.Wait(1);
        Walk(new Cell(0, 1));
        Assert.Equal(new Cell(0, 0).Centre, Scene.Find<BoardPiecePlayer>()!.ValidatedPosition);
    }

    private void Walk(params Cell[] way)
    {
        foreach (var cell in way)
        {
            game.Tap(cell);
            game.Until(() => King.Cell == cell, what: cell.ToString());
            game.Wait(0.5);
        }
    }

    /// <summary>Enters a gate and waits until the piece comes out of another one.</summary>
    private void Enter(Cell gate, Cell other)
    {
        game.Tap(gate);
        game.Until(() => King.Cell == other, what: $"the way from {gate} to {other}");
        game.Wait(2);
    }

    /// <summary>A rating dialog that stays open.</summary>
    private sealed class OpenQuestion : IRateApp
    {
        public bool IsRequestRateAppEnabled => true;

        public Task<bool> RequestRateApp() => new TaskCompletionSource<bool>().Task;
    }

    private sealed class Stretch(int number) : BoardScene(Legend.Read("Beach", "r\nK.w") with { Rules = "World" })
    {
        private static readonly BoardLegend Legend =
            new BoardLegend().Ground('.', "beach/sand").Object('K', "Leader").Object('w', "beach/way-on").Object('r', "rated exit");

        public override void Install(Container services)
        {
            base.Install(services);
            WorldContext.Install(services, Story, number);
        }

        public override void Build(Scene scene)
        {
            base.Build(scene);
            scene.Add(new GameObject("World", scene.Services.Get<WorldContext>()));
        }
    }
}
