using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>
/// Moves a tapped board object to the next tapped point, to try out how it looks there. Has the methods of a <see cref="BoardRuler"/>, but
/// no session calls them automatically.
/// </summary>
public sealed class FreeMovementController : Component
{
    [Inject(Optional = true)] private CameraSystem? camera = null;

    private BoardController? session;
    private BoardObjectRenderer? selected;
    private int turns;

    /// <summary>Number of taps after which the session ends.</summary>
    public int MaxTurns { get; init; } = 10;

    public async Task SetUp(BoardController controller)
    {
        turns = 0;
        Show(controller, 1);
        await Seconds(2);
        // Also show objects that were added meanwhile.
        Show(controller, 1);
        await Seconds(1);
    }

    public async Task Play(BoardController controller)
    {
        session = controller;
        if (turns >= MaxTurns)
        {
            controller.SetDownPlaySession();
            return;
        }
        if (!controller.Moves.TryDequeue(out var point)) return;
        turns++;
        if (controller.Board.Renderer?.GetObjectRenderer(point, includeSubBoards: false) is { } found)
        {
            if (selected is not null) return;
            selected = found;
            if (camera is not null) camera.Follow = found.GameObject;
            _ = Run(() => Blink(found));
        }
        else if (selected.IfAlive() is { } picked)
        {
            StopRoutines();
            picked.Alpha = 1;
            _ = Run(() => Move(picked.GameObject, point));
            await Seconds(1);
        }
    }

    public async Task SetDown(BoardController controller)
    {
        session = null;
        controller.ResumePlaySession();
        Show(controller, 0);
        await Seconds(1);
    }

    /// <summary>The key P pauses and resumes the session.</summary>
    protected override void Update()
    {
        if (session is null || !Game.Input.WasReleased(Key.P)) return;
        if (session.Paused) session.ResumePlaySession();
        else session.PausePlaySession();
    }

    protected override void OnDestroyed() => session.IfAlive()?.ResumePlaySession();

    private static void Show(BoardController controller, float alpha)
    {
        foreach (var one in controller.Board.Renderer?.ObjectRenderers ?? []) one.Alpha = alpha;
    }

    private static async Task Blink(BoardObjectRenderer one)
    {
        for (var i = 0; i < 4; i++)
        {
            one.Alpha = i % 2;
            await Seconds(0.1);
        }
    }

    private async Task Move(GameObject gameObject, Vector2 to)
    {
        var velocity = Vector2.Zero;
        while (gameObject.IsAlive && Vector2.DistanceSquared(gameObject.WorldPosition, to) >= 1e-10f)
        {
            gameObject.WorldPosition = Smoothing.Follow(gameObject.WorldPosition, to, ref velocity, 1, Game.Clock.Delta);
            await Frame();
        }
    }
}
