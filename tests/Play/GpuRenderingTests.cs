using Pawnhollow.Galleries;
using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>Rendering with a GPU, as players see it. All other tests use software rendering.</summary>
public sealed class GpuRenderingTests
{
    [Fact]
    public void GPU_draws_same_frame_as_software_renderer()
    {
        using var surface = CreateGpuSurface();
        foreach (var scene in new SceneTemplate[] { new BeachSample(), new DrawingGallery() })
        {
            using var game = new TestGame();
            game.Game.Display.Surface = surface;
            game.Load(scene);
            game.Step(3);
            // Pause all animation, so that nothing is drawn between two pixels.
            game.Game.Clock.Pause();
            game.Step(3);
            using var seen = surface.Snapshot();
            using var painted = game.TakeSnapshot();
            Assert.InRange(seen.Difference(painted, 8), 0, 0.003);
            game.ExpectNoFailures();
        }
    }

    /// <summary>The last frame that was drawn must be up to date, because it stays in the window.</summary>
    [Fact]
    public void GPU_skips_frames_while_nothing_changes()
    {
        using var surface = CreateGpuSurface();
        using var game = new TestGame();
        using var counted = new CountedScreen(surface);
        game.Game.Display.Surface = counted;
        game.Load(new BeachSample());
        for (var i = 0; i < 3; i++)
        {
            game.Wait(0.7);
            using var rest = game.Game.Clock.Pause();
            game.Wait(0.7);
            var pictures = counted.Pictures;
            game.Wait(0.5);
            Assert.Equal(pictures, counted.Pictures);
            using var painted = game.TakeSnapshot();
            Assert.InRange(counted.Last!.Difference(painted, 8), 0, 0.003);
        }
        game.Game.Display.Surface = null;
        game.ExpectNoFailures();
    }

    private static GpuTestSurface CreateGpuSurface()
    {
        try
        {
            return new GpuTestSurface(new(1280, 720));
        }
        catch (InvalidOperationException exception)
        {
            Assert.Skip(exception.Message);
            throw;
        }
    }

    /// <summary>Reports a GPU, as the window does, and keeps the last frame.</summary>
    private sealed class CountedScreen(GpuTestSurface surface) : ISurface, IDisposable
    {
        public GpuInfo Gpu { get; } = new("A card", "", "", "");

        public int Pictures { get; private set; }

        public Snapshot? Last { get; private set; }

        public SKCanvas Begin() => surface.Begin();

        public void End()
        {
            Last?.Dispose();
            Last = surface.Snapshot();
            surface.End();
            Pictures++;
        }

        public void Dispose() => Last?.Dispose();
    }
}
