using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>A camera that looks straight down on the world. Its object is the centre of the view.</summary>
public sealed class Camera : Component
{
    private WorldRenderer? worldRenderer;

    /// <summary>Half the height of the view, in world units.</summary>
    public float Size { get; set; } = Units.ReferenceSize.Y / Units.PixelsPerUnit / 2;

    /// <summary>The width of the view divided by its height.</summary>
    public float Aspect => Game.Display.Size.Width / (float)Game.Display.Size.Height;

    /// <summary>Physical pixels per world unit.</summary>
    public float PixelsPerUnit => Game.Display.Size.Height / (2 * Size);

    /// <summary>Transforms world positions to pixels of the window, y downwards.</summary>
    public Matrix3x2 ToPixels
    {
        get
        {
            var size = Game.Display.Size;
            return ToPixelsOf(new SKRectI(0, 0, size.Width, size.Height));
        }
    }

    /// <summary>Whether it can be the main camera. Others render small views inside the interface.</summary>
    public bool IsMain { get; init; } = true;

    /// <summary>Converts a world position to pixels of the window.</summary>
    public Vector2 ToScreen(Vector2 world) => Vector2.Transform(world, ToPixels);

    /// <summary>Converts a pixel of the window to a world position.</summary>
    public Vector2 ToWorld(Vector2 pixel) =>
        Matrix3x2.Invert(ToPixels, out var back) ? Vector2.Transform(pixel, back) : GameObject.WorldPosition;

    /// <summary>The part of the world in view. Top is the smaller number here, so it is the lower edge on the screen.</summary>
    public SKRect View
    {
        get
        {
            var centre = GameObject.WorldPosition;
            var half = new Vector2(Size * Aspect, Size);
            return new SKRect(centre.X - half.X, centre.Y - half.Y, centre.X + half.X, centre.Y + half.Y);
        }
    }

    /// <summary>Whether a point of the world, or any part of a circle around it, is in view.</summary>
    public bool Sees(Vector2 centre, float radius = 0)
    {
        var view = View;
        var nearest = Vector2.Clamp(centre, new Vector2(view.Left, view.Top), new Vector2(view.Right, view.Bottom));
        return Vector2.DistanceSquared(nearest, centre) <= radius * radius;
    }

    /// <summary>Renders the view into a box of another canvas, such as a small window in the interface.</summary>
    public void Draw(SKCanvas canvas, SKRect box)
    {
        var pixels = SKRectI.Round(canvas.TotalMatrix.MapRect(box));
        if (pixels.Width <= 0 || pixels.Height <= 0) return;
        canvas.Save();
        canvas.ClipRect(box, antialias: true);
        worldRenderer ??= new WorldRenderer(Game.Display.Pictures.PictureRenderer, cachesLayers: false);
        worldRenderer.Collect(Game.Scenes);
        worldRenderer.Draw(canvas, ToPixelsOf(pixels), pixels, SKColors.Empty);
        canvas.Restore();
    }

    protected override void OnEnabled()
    {
        if (IsMain) Game.Display.Camera = this;
    }

    protected override void OnDisabled()
    {
        if (Game.Display.Camera != this) return;
        Game.Display.Camera = Game.Scenes.All<Camera>().LastOrDefault(camera => camera != this && camera.IsOn && camera.IsMain);
    }

    /// <summary>Moves the view by whole pixels, so that pictures stay sharp.</summary>
    private Matrix3x2 ToPixelsOf(SKRectI window)
    {
        var scale = window.Height / (2 * Size);
        var centre = GameObject.WorldPosition * scale;
        return new Matrix3x2(scale, 0, 0, -scale,
            PixelSnapping.At(window.Left + window.Width / 2f - centre.X), PixelSnapping.At(window.Top + window.Height / 2f + centre.Y));
    }
}
