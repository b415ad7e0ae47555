using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>Short animations that don't affect the layout. They run in real time, so they also play while the game is paused.</summary>
public static class ElementAnimations
{
    private const double FadeTime = 0.2;

    /// <summary>Moves the element up and back once.</summary>
    public static Routine Hop(this Element element, float height = 10, double seconds = 0.2) => element.Run(() => Shift(element, seconds,
        t => new Vector2(0, height * MathF.Sin(t * MathF.PI))));

    /// <summary>Shakes the element horizontally, like a head that says no.</summary>
    public static Routine Shake(this Element element, float width = 4, double seconds = 0.3) => element.Run(() => Shift(element, seconds,
        t => new Vector2(-width * MathF.Sin(t * 4 * MathF.PI), 0)));

    /// <summary>Fades to an opacity. If several fades run at once, only the last one has an effect.</summary>
    public static Routine FadeTo(this Element element, float opacity, double seconds = FadeTime) => element.Run(async () =>
    {
        var from = element.Opacity;
        var own = ++element.Fades;
        await RealTween(seconds, Ease.Linear, t =>
        {
            if (own == element.Fades) element.Opacity = from + (opacity - from) * t;
        });
    });

    /// <summary>
    /// Fades towards an opacity by one frame. For conditions that are checked in every frame. Unlike <see cref="FadeTo"/>, it also works
    /// while the element is inactive.
    /// </summary>
    public static void FadeTowards(this Element element, float opacity)
    {
        var step = (float)(Math.Min(element.Game.Clock.RealDelta, TweenStep.MaxFirstStep) / FadeTime);
        element.Opacity = Math.Clamp(opacity, element.Opacity - step, element.Opacity + step);
    }

    /// <summary>
    /// Fades the element in while the condition is true, else out, by one frame. An element that fades out receives no touches.
    /// </summary>
    public static void ShowWhile(this Element element, bool condition)
    {
        element.Touchable = condition;
        element.FadeTowards(condition ? 1 : 0);
    }

    /// <summary>Grows from the position of another element to the element's own position and size, with a slight overshoot.</summary>
    public static Routine GrowFrom(this Element element, Element source, double seconds = 0.3) => element.Run(async () =>
    {
        var offset = OffsetBetween(element, source);
        try
        {
            await RealTween(seconds, Ease.BackOut, t =>
            {
                element.GameObject.Scale = new Vector2(Math.Max(t, 0.01f));
                element.Shift = offset * (1 - Math.Min(t, 1));
            });
        }
        finally
        {
            ResetTransform(element);
        }
    });

    /// <summary>Shrinks into another element. Deactivate the element afterwards, because its size and position are then reset.</summary>
    public static Routine ShrinkInto(this Element element, Element target, double seconds = 0.2) => element.Run(async () =>
    {
        var offset = OffsetBetween(element, target);
        try
        {
            await RealTween(seconds, Ease.QuadIn, t =>
            {
                element.GameObject.Scale = new Vector2(Math.Max(1 - t, 0.01f));
                element.Shift = offset * t;
            });
        }
        finally
        {
            ResetTransform(element);
        }
    });

    private static Vector2 OffsetBetween(Element from, Element to)
    {
        var offset = (to.ScreenPosition - from.ScreenPosition) / (from.Canvas?.PixelsPerUnit ?? 1);
        return new Vector2(offset.X, -offset.Y);
    }

    private static async Task Shift(Element element, double seconds, Func<float, Vector2> place)
    {
        try
        {
            await RealTween(seconds, Ease.Linear, t => element.Shift = place(t));
        }
        finally
        {
            element.Shift = Vector2.Zero;
        }
    }

    private static void ResetTransform(Element element)
    {
        if (!element.IsAlive) return;
        element.GameObject.Scale = Vector2.One;
        element.Shift = Vector2.Zero;
    }
}
