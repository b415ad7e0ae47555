using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Looks at the world from straight above, with its object in the middle of the picture.</summary>
public sealed class Camera : Component
{
    /// <summary>Half the height of what it sees, in units of the world.</summary>
    public float Size { get; set; } = Units.ReferenceSize.Y / Units.PixelsPerUnit / 2;

    /// <summary>The width of the picture to its height.</summary>
    public float Aspect => Game.Display.Size.Width / (float)Game.Display.Size.Height;

    /// <summary>Real pixels to a unit of the world.</summary>
    public float PixelsPerUnit => Game.Display.Size.Height / (2 * Size);

    /// <summary>From the world to the pixels of the window, y downwards.</summary>
    public Matrix3x2 ToPixels
    {
        get
        {
            var centre = Thing.WorldPosition;
            var size = PixelsPerUnit;
            var display = Game.Display.Size;
            // It moves by whole pixels, so that everything stays as sharp as it was drawn.
            return new Matrix3x2(size, 0, 0, -size, MathF.Round(display.Width / 2f - centre.X * size), MathF.Round(display.Height / 2f + centre.Y * size));
        }
    }

    /// <summary>Where a point of the world lies in the window, in pixels.</summary>
    public Vector2 ToScreen(Vector2 world) => Vector2.Transform(world, ToPixels);

    /// <summary>Which point of the world lies under a pixel of the window.</summary>
    public Vector2 ToWorld(Vector2 pixel) => Matrix3x2.Invert(ToPixels, out var back) ? Vector2.Transform(pixel, back) : Thing.WorldPosition;

    /// <summary>What it sees of the world. Top is the smaller number here, so it is the lower edge on the screen.</summary>
    public SKRect View
    {
        get
        {
            var centre = Thing.WorldPosition;
            var half = new Vector2(Size * Aspect, Size);
            return new SKRect(centre.X - half.X, centre.Y - half.Y, centre.X + half.X, centre.Y + half.Y);
        }
    }

    protected override void SwitchedOn() => Game.Display.Camera = this;

    protected override void SwitchedOff()
    {
        if (Game.Display.Camera != this) return;
        Game.Display.Camera = Game.Scenes.All<Camera>().LastOrDefault(camera => camera != this && camera.IsOn);
    }
}
