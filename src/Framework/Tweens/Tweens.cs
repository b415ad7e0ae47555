using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Framework;

/// <summary>
/// Tweens for scale, position and rotation. The caller that awaits a tween owns it: if that routine is stopped or its token cancelled, the
/// object stays as it is at that moment. If the object is destroyed, the wait just ends. World objects move in game time, the interface in
/// real time, so that menus work while the game is paused.
/// </summary>
/// <example><code>
/// await piece.Scale(to: 0, over: 0.35, Ease.QuadIn);
/// await All(coin.Move(to: purse, over: 0.5, Ease.QuadOut), coin.Rotate(to: 360, over: 0.5));
/// </code></example>
public static class Tweens
{
    /// <summary>Scales an object to a size, from its current one unless <paramref name="from"/> is given.</summary>
    public static Task Scale(this GameObject gameObject, float to, double over, Ease ease = Ease.Linear, float? from = null,
        CancellationToken token = default) => gameObject.Scale(new Vector2(to), over, ease, from is { } size ? new Vector2(size) : null, token);

    /// <inheritdoc cref="Scale(GameObject, float, double, Ease, float?, CancellationToken)"/>
    public static Task Scale(this GameObject gameObject, Vector2 to, double over, Ease ease = Ease.Linear, Vector2? from = null,
        CancellationToken token = default)
    {
        var start = from ?? gameObject.Scale;
        return gameObject.Play(over, ease, t => gameObject.Scale = Lerp(start, to, t), token);
    }

    /// <inheritdoc cref="Scale(GameObject, float, double, Ease, float?, CancellationToken)"/>
    public static Task Scale(this Component component, float to, double over, Ease ease = Ease.Linear, float? from = null,
        CancellationToken token = default) => component.GameObject.Scale(to, over, ease, from, token);

    /// <summary>
    /// Gives all objects the same scale in every frame. If one of them is destroyed, the tween ends and the others stay as they are.
    /// </summary>
    public static Task Scale(this IReadOnlyList<GameObject> gameObjects, float from, float to, double over, Ease ease = Ease.Linear,
        CancellationToken token = default)
    {
        if (gameObjects.Count == 0) return Task.CompletedTask;
        var (all, first) = (new GameObjectGroup(gameObjects), gameObjects[0]);
        return Play(all, first.Game.Clock, first.IsInterface() || IsInRealTime, over, ease, t => all.SetScale(Lerp(from, to, t)), token);
    }

    /// <summary>Moves an object to a position in its parent, from its current one unless <paramref name="from"/> is given.</summary>
    public static Task Move(this GameObject gameObject, Vector2 to, double over, Ease ease = Ease.Linear, Vector2? from = null,
        CancellationToken token = default) => gameObject.Move(to, over, ease, ease, from, token);

    /// <summary>Moves an object with a separate easing for each axis, which gives a curved path.</summary>
    public static Task Move(this GameObject gameObject, Vector2 to, double over, Ease easeX, Ease easeY, Vector2? from = null,
        CancellationToken token = default)
    {
        var start = from ?? gameObject.Position;
        return gameObject.Play(over, Ease.Linear, t => gameObject.Position = Lerp(start, to, t, easeX, easeY), token);
    }

    /// <inheritdoc cref="Move(GameObject, Vector2, double, Ease, Vector2?, CancellationToken)"/>
    public static Task Move(this Component component, Vector2 to, double over, Ease ease = Ease.Linear, Vector2? from = null,
        CancellationToken token = default) => component.GameObject.Move(to, over, ease, from, token);

    /// <summary>Moves an object to a position in the world, even if its parent moves meanwhile.</summary>
    public static Task MoveInWorld(this GameObject gameObject, Vector2 to, double over, Ease ease = Ease.Linear, Vector2? from = null,
        CancellationToken token = default)
    {
        var start = from ?? gameObject.WorldPosition;
        return gameObject.Play(over, ease, t => gameObject.WorldPosition = Lerp(start, to, t), token);
    }

    /// <inheritdoc cref="Move(GameObject, Vector2, double, Ease, Ease, Vector2?, CancellationToken)"/>
    public static Task MoveInWorld(this GameObject gameObject, Vector2 to, double over, Ease easeX, Ease easeY, Vector2? from = null,
        CancellationToken token = default)
    {
        var start = from ?? gameObject.WorldPosition;
        return gameObject.Play(over, Ease.Linear, t => gameObject.WorldPosition = Lerp(start, to, t, easeX, easeY), token);
    }

    /// <inheritdoc cref="MoveInWorld(GameObject, Vector2, double, Ease, Vector2?, CancellationToken)"/>
    public static Task MoveInWorld(this Component component, Vector2 to, double over, Ease ease = Ease.Linear, Vector2? from = null,
        CancellationToken token = default) => component.GameObject.MoveInWorld(to, over, ease, from, token);

    /// <summary>Rotates an object in its parent, in degrees counter-clockwise. Values above 360 give several turns.</summary>
    public static Task Rotate(this GameObject gameObject, float to, double over, Ease ease = Ease.Linear, float? from = null,
        CancellationToken token = default)
    {
        var start = from ?? gameObject.Rotation;
        return gameObject.Play(over, ease, t => gameObject.Rotation = Lerp(start, to, t), token);
    }

    /// <inheritdoc cref="Rotate(GameObject, float, double, Ease, float?, CancellationToken)"/>
    public static Task Rotate(this Component component, float to, double over, Ease ease = Ease.Linear, float? from = null,
        CancellationToken token = default) => component.GameObject.Rotate(to, over, ease, from, token);

    /// <summary>
    /// Shakes an object around its position in the world, by up to <paramref name="magnitude"/> on each axis. It returns to that position
    /// at the end, unless <paramref name="comesBack"/> is false. Calls during a shake don't move the object away.
    /// </summary>
    public static Task Shake(this GameObject gameObject, double over, float magnitude, bool comesBack = true, CancellationToken token = default) =>
        (gameObject.Find<ShakePosition>() ?? gameObject.AddComponent(new ShakePosition())).Shake(over, magnitude, comesBack, token);

    /// <inheritdoc cref="Shake(GameObject, double, float, bool, CancellationToken)"/>
    public static Task Shake(this Component component, double over, float magnitude, bool comesBack = true,
        CancellationToken token = default) => component.GameObject.Shake(over, magnitude, comesBack, token);

    /// <summary>
    /// Scales an object up and lets it swing back, as feedback for a tap. It swings <paramref name="vibrato"/> times, first by the share
    /// <paramref name="by"/> of its size. With an elasticity of 1 it also shrinks that far, with 0 not at all. A second call restarts the
    /// effect from the object's own size.
    /// </summary>
    /// <example><code>button.Clicked += () => _ = button.GameObject.Punch(by: 0.3f, over: 0.4);</code></example>
    public static Task Punch(this GameObject gameObject, float by, double over, int vibrato = 2, float elasticity = 1) =>
        (gameObject.Find<PunchScale>() ?? gameObject.AddComponent(new PunchScale())).Punch(by, over, vibrato, elasticity);

    /// <summary>
    /// Scales an object from one size to another and back, again and again while the condition is true. The condition is checked before
    /// each round.
    /// </summary>
    public static async Task Bounce(this GameObject gameObject, float from, float to, double over, Ease easeIn, Ease easeOut,
        Func<bool> whileCondition, CancellationToken token = default)
    {
        while (gameObject.IsAlive && whileCondition())
        {
            await gameObject.Scale(to, over / 2, easeIn, from, token);
            if (!gameObject.IsAlive) return;
            await gameObject.Scale(from, over / 2, easeOut, to, token);
            // Without a duration, nothing above takes a frame, and this loop would never end.
            if (over <= 0) await Frame(token);
        }
    }

    /// <summary>
    /// Scales an object up and down around its current size while the condition is true, which is checked every frame. Then the object
    /// keeps its last size, or returns to the first one within 0.4 s if <paramref name="comesBack"/> is true.
    /// </summary>
    public static async Task Bounce(this GameObject gameObject, float amplitude, float speed, Func<bool> whileCondition, bool comesBack = false,
        CancellationToken token = default)
    {
        var startScale = gameObject.Scale;
        var elapsed = 0f;
        while (gameObject.IsAlive && whileCondition())
        {
            elapsed += gameObject.Delta();
            gameObject.Scale = startScale + new Vector2(amplitude * MathF.Sin(elapsed * speed));
            await Frame(token);
        }
        if (!comesBack || !gameObject.IsAlive) return;
        var lastScale = gameObject.Scale;
        await gameObject.Play(0.4, Ease.Linear, t => gameObject.Scale = Lerp(lastScale, startScale, t * t * (3 - 2 * t)), token);
    }

    /// <summary>
    /// Calls <paramref name="step"/> once a frame with a value from <paramref name="from"/> to <paramref name="to"/>: first during this
    /// call, last with exactly <paramref name="to"/>.
    /// </summary>
    public static async Task Interpolate(float from, float to, double over, Ease ease, Action<float> step,
        CancellationToken token = default) => await Tween(over, ease, t => step(Lerp(from, to, t)), token);

    /// <inheritdoc cref="Interpolate(float, float, double, Ease, Action{float}, CancellationToken)"/>
    public static async Task Interpolate(Vector2 from, Vector2 to, double over, Ease ease, Action<Vector2> step,
        CancellationToken token = default) => await Tween(over, ease, t => step(Lerp(from, to, t)), token);

    /// <summary>Linear interpolation, also outside of 0 to 1. Returns exactly <paramref name="to"/> at 1.</summary>
    public static float Lerp(float from, float to, float t) => t == 1 ? to : from + (to - from) * t;

    public static Vector2 Lerp(Vector2 from, Vector2 to, float t) => t == 1 ? to : from + (to - from) * t;

    public static SKColor Lerp(SKColor from, SKColor to, float t)
    {
        return new SKColor(Mix(from.Red, to.Red), Mix(from.Green, to.Green), Mix(from.Blue, to.Blue), Mix(from.Alpha, to.Alpha));

        byte Mix(float one, float other) => (byte)Math.Clamp(Lerp(one, other, t) + 0.5f, 0, 255);
    }

    /// <summary>
    /// Calls <paramref name="step"/> once a frame with the eased progress from 0 to 1. Returns false if the object was destroyed before the
    /// end. Uses real time for the interface, for sounds and in routines that run in real time, else game time.
    /// </summary>
    public static Task<bool> Play(this GameObject gameObject, double over, Ease ease, Action<float> step, CancellationToken token,
        bool isReal = false) => Play(gameObject, gameObject.Game.Clock, isReal || gameObject.IsInterface() || IsInRealTime, over, ease, step, token);

    /// <summary>Interpolates between two points with a separate easing for each axis. At the end, returns exactly <paramref name="to"/>.</summary>
    private static Vector2 Lerp(Vector2 from, Vector2 to, float t, Ease easeX, Ease easeY)
    {
        return new Vector2(Lerp(from.X, to.X, At(easeX)), Lerp(from.Y, to.Y, At(easeY)));

        float At(Ease ease) => t == 1 ? 1 : Interpolation.Interpolate(0, 1, t, 1, ease);
    }

    private static async Task<bool> Play(IDestroyable target, Clock clock, bool isReal, double over, Ease ease, Action<float> step,
        CancellationToken token)
    {
        var tween = new TweenStep(over, ease, isReal, step);
        if (!target.IsAlive) return false;
        if (over <= 0) step(1);
        else if (!Advance()) await Until(Advance, token);
        return target.IsAlive;

        bool Advance() => !target.IsAlive || tween.Advance(clock);
    }

    private static bool IsInterface(this GameObject gameObject) => gameObject.Find<Element>() is not null;

    private static float Delta(this GameObject gameObject) => gameObject.IsInterface() || IsInRealTime
        ? gameObject.Game.Clock.RealDelta
        : gameObject.Game.Clock.Delta;

    private sealed class GameObjectGroup(IReadOnlyList<GameObject> gameObjects) : IDestroyable
    {
        public bool IsAlive
        {
            get
            {
                for (var i = 0; i < gameObjects.Count; i++)
                {
                    if (!gameObjects[i].IsAlive) return false;
                }
                return true;
            }
        }

        public void SetScale(float size)
        {
            for (var i = 0; i < gameObjects.Count; i++) gameObjects[i].Scale = new Vector2(size);
        }
    }
}
