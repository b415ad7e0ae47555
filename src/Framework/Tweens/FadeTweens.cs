using SkiaSharp;

namespace Pawnhollow.Framework;

/// <summary>
/// Tweens for opacity, volume and colour; see <see cref="Tweens"/> for the common rules. A fade to a visible opacity activates an inactive
/// object first, and a fade to 0 can deactivate the object at its end.
/// </summary>
public static class FadeTweens
{
    /// <summary>Changes the opacity of a visual in the world.</summary>
    public static Task Fade(this Visual visual, float to, double over, Ease ease = Ease.Linear, float? from = null,
        bool deactivateOnInvisible = false, CancellationToken token = default)
    {
        var start = from ?? visual.Opacity;
        return visual.Fade(to, over, ease, deactivateOnInvisible, t => visual.Opacity = Tweens.Lerp(start, to, t), token);
    }

    /// <summary>Changes the opacity of an element and its children.</summary>
    public static Task Fade(this Element element, float to, double over, Ease ease = Ease.Linear, float? from = null,
        bool deactivateOnInvisible = false, CancellationToken token = default)
    {
        var start = from ?? element.Opacity;
        return element.Fade(to, over, ease, deactivateOnInvisible, t => element.Opacity = Tweens.Lerp(start, to, t), token);
    }

    /// <summary>Changes the volume of a sound source, from 0 to 1.</summary>
    public static Task Fade(this SoundSource source, float to, double over, Ease ease = Ease.Linear, float? from = null,
        CancellationToken token = default)
    {
        var (start, end) = (Math.Clamp(from ?? source.Volume, 0, 1), Math.Clamp(to, 0, 1));
        return source.GameObject.Play(over, ease, t => source.Volume = Tweens.Lerp(start, end, t), token, true);
    }

    /// <summary>Changes the tint, the colour by which a drawing is multiplied.</summary>
    public static Task ChangeColour(this Visual visual, SKColor to, double over, Ease ease = Ease.Linear, SKColor? from = null,
        CancellationToken token = default)
    {
        var start = from ?? visual.Tint;
        return visual.GameObject.Play(over, ease, t => visual.Tint = Tweens.Lerp(start, to, t), token);
    }

    private static async Task Fade(this Component component, float to, double over, Ease ease, bool deactivateOnInvisible,
        Action<float> step, CancellationToken token)
    {
        var gameObject = component.GameObject;
        if (!gameObject.IsAlive) return;
        if (to > 0 && !gameObject.IsActiveInTree) gameObject.Active = true;
        var arrived = await gameObject.Play(over, ease, step, token);
        if (arrived && deactivateOnInvisible && to == 0) gameObject.Active = false;
    }
}
