using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>Movements of elements that leave their place as it is, in real time, so that they also play in a paused game.</summary>
public static class ElementAnimations
{
    /// <summary>Up and down again.</summary>
    public static Routine Hop(this Element element, float height = 10, double seconds = 0.2) => element.Run(() => Shift(element, seconds,
        t => new Vector2(0, height * MathF.Sin(t * MathF.PI))));

    /// <summary>To the left and right, as one shakes one's head.</summary>
    public static Routine Shake(this Element element, float width = 4, double seconds = 0.3) => element.Run(() => Shift(element, seconds,
        t => new Vector2(-width * MathF.Sin(t * 4 * MathF.PI), 0)));

    /// <summary>Fades it to an opacity. Of several fades that run at once the last one counts.</summary>
    public static Routine FadeTo(this Element element, float opacity, double seconds = 0.2) => element.Run(async () =>
    {
        var from = element.Opacity;
        var own = ++element.Fades;
        await RealTween(seconds, Ease.Linear, t =>
        {
            if (own == element.Fades) element.Opacity = from + (opacity - from) * t;
        });
    });

    /// <summary>Grows out of another element to its own place and size, and a little beyond for a moment.</summary>
    public static Routine GrowFrom(this Element element, Element source, double seconds = 0.3) => element.Run(async () =>
    {
        var way = Way(element, source);
        try
        {
            await RealTween(seconds, Ease.BackOut, t =>
            {
                element.GameObject.Scale = new Vector2(Math.Max(t, 0.01f));
                element.Shift = way * (1 - Math.Min(t, 1));
            });
        }
        finally
        {
            Rest(element);
        }
    });

    /// <summary>Shrinks into another element. Put it to sleep afterwards: then it has its own size again.</summary>
    public static Routine ShrinkInto(this Element element, Element target, double seconds = 0.2) => element.Run(async () =>
    {
        var way = Way(element, target);
        try
        {
            await RealTween(seconds, Ease.QuadIn, t =>
            {
                element.GameObject.Scale = new Vector2(Math.Max(1 - t, 0.01f));
                element.Shift = way * t;
            });
        }
        finally
        {
            Rest(element);
        }
    });

    private static Vector2 Way(Element from, Element to)
    {
        var way = (to.ScreenPosition - from.ScreenPosition) / (from.Canvas?.PixelsPerUnit ?? 1);
        return new Vector2(way.X, -way.Y);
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

    private static void Rest(Element element)
    {
        if (!element.IsAlive) return;
        element.GameObject.Scale = Vector2.One;
        element.Shift = Vector2.Zero;
    }
}
