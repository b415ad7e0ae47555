using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Framework;

/// <summary>
/// Things that grow, move, turn and shake. The caller that awaits them owns the work: when that is stopped, or its token is cancelled,
/// everything stays as it is at that moment. When the thing itself dies on the way, the wait simply ends. The world moves in game
/// time, the interface in real time, so that menus live while the game rests.
/// </summary>
/// <example><code>
/// await piece.Scale(to: 0, over: 0.35, Ease.QuadIn);
/// await All(coin.Move(to: purse, over: 0.5, Ease.QuadOut), coin.Rotate(to: 360, over: 0.5));
/// </code></example>
public static class Tweens
{
    /// <summary>Grows or shrinks it to this size, both ways alike; from its present size, if no other is given.</summary>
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

    /// <summary>Gives all of them the same size in every frame. When one of them dies, it ends, and the others stay as they are.</summary>
    public static Task Scale(this IReadOnlyList<GameObject> things, float from, float to, double over, Ease ease = Ease.Linear,
        CancellationToken token = default)
    {
        if (things.Count == 0) return Task.CompletedTask;
        var (all, first) = (new Together(things), things[0]);
        return new TweenRun(all, first.Game.Clock, first.IsInterface() || IsInRealTime, over, ease, t => all.SetScale(Lerp(from, to, t))).Play(token);
    }

    /// <summary>Moves it to a place in its parent; from where it is, if no other place is given.</summary>
    public static Task Move(this GameObject gameObject, Vector2 to, double over, Ease ease = Ease.Linear, Vector2? from = null,
        CancellationToken token = default) => gameObject.Move(to, over, ease, ease, from, token);

    /// <summary>The same, but sideways and upwards along a curve each: so it flies in a bow.</summary>
    public static Task Move(this GameObject gameObject, Vector2 to, double over, Ease easeX, Ease easeY, Vector2? from = null,
        CancellationToken token = default)
    {
        var start = from ?? gameObject.Position;
        return gameObject.Play(over, Ease.Linear, t => gameObject.Position = new Vector2(
            Lerp(start.X, to.X, At(easeX, t)), Lerp(start.Y, to.Y, At(easeY, t))), token);

        static float At(Ease ease, float t) => t == 1 ? 1 : Interpolation.Interpolate(0, 1, t, 1, ease);
    }

    /// <inheritdoc cref="Move(GameObject, Vector2, double, Ease, Vector2?, CancellationToken)"/>
    public static Task Move(this Component component, Vector2 to, double over, Ease ease = Ease.Linear, Vector2? from = null,
        CancellationToken token = default) => component.GameObject.Move(to, over, ease, from, token);

    /// <summary>Moves it to a place in the world, wherever its parent goes meanwhile.</summary>
    public static Task MoveInWorld(this GameObject gameObject, Vector2 to, double over, Ease ease = Ease.Linear, Vector2? from = null,
        CancellationToken token = default)
    {
        var start = from ?? gameObject.WorldPosition;
        return gameObject.Play(over, ease, t => gameObject.WorldPosition = Lerp(start, to, t), token);
    }

    /// <inheritdoc cref="MoveInWorld(GameObject, Vector2, double, Ease, Vector2?, CancellationToken)"/>
    public static Task MoveInWorld(this Component component, Vector2 to, double over, Ease ease = Ease.Linear, Vector2? from = null,
        CancellationToken token = default) => component.GameObject.MoveInWorld(to, over, ease, from, token);

    /// <summary>Turns it in its parent, in degrees against the clock; more than 360 go round and round.</summary>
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
    /// Shakes it about its place in the world, so far at most each way, and puts it back in the end, unless it may stay where it is.
    /// </summary>
    public static async Task Shake(this GameObject gameObject, double over, float magnitude, bool comesBack = true, CancellationToken token = default)
    {
        var origin = gameObject.WorldPosition;
        var random = gameObject.Game.Random;
        var arrived = await gameObject.Play(over, Ease.Linear, _ => gameObject.WorldPosition = origin
            + new Vector2(random.Float(-magnitude, magnitude), random.Float(-magnitude, magnitude)), token);
        if (arrived && comesBack) gameObject.WorldPosition = origin;
    }

    /// <inheritdoc cref="Shake(GameObject, double, float, bool, CancellationToken)"/>
    public static Task Shake(this Component component, double over, float magnitude, bool comesBack = true,
        CancellationToken token = default) => component.GameObject.Shake(over, magnitude, comesBack, token);

    /// <summary>
    /// Lets it swell and ring out, as if it had been struck. It swings so many times, the first time by that part of its size. With an
    /// elasticity of 1 it also shrinks as far, with 0 not at all. Struck again, it begins anew from its own size.
    /// </summary>
    /// <example><code>button.Clicked += () => _ = button.Thing.Punch(by: 0.3f, over: 0.4);</code></example>
    public static Task Punch(this GameObject gameObject, float by, double over, int vibrato = 2, float elasticity = 1) =>
        (gameObject.Find<PunchScale>() ?? gameObject.AddComponent(new PunchScale())).Strike(by, over, vibrato, elasticity);

    /// <summary>
    /// Grows and shrinks between two sizes, once there and back in each round, for as long as the condition holds; it is asked before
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
            // A round without length takes a frame all the same.
            if (over <= 0) await Frame(token);
        }
    }

    /// <summary>
    /// Breathes about its present size, for as long as the condition holds, asked in every frame. Then it stays as it is, or comes back
    /// to that size within 0.4 seconds.
    /// </summary>
    public static async Task Bounce(this GameObject gameObject, float amplitude, float speed, Func<bool> whileCondition, bool comesBack = false,
        CancellationToken token = default)
    {
        var rest = gameObject.Scale;
        var elapsed = 0f;
        while (gameObject.IsAlive && whileCondition())
        {
            elapsed += gameObject.Delta();
            gameObject.Scale = rest + new Vector2(amplitude * MathF.Sin(elapsed * speed));
            await Frame(token);
        }
        if (!comesBack || !gameObject.IsAlive) return;
        var before = gameObject.Scale;
        await gameObject.Play(0.4, Ease.Linear, t => gameObject.Scale = Lerp(before, rest, t * t * (3 - 2 * t)), token);
    }

    /// <summary>Hands out the way from one value to another, once a frame: first in the call itself, last exactly its end.</summary>
    public static async Task Interpolate(float from, float to, double over, Ease ease, Action<float> step,
        CancellationToken token = default) => await Tween(over, ease, t => step(Lerp(from, to, t)), token);

    /// <inheritdoc cref="Interpolate(float, float, double, Ease, Action{float}, CancellationToken)"/>
    public static async Task Interpolate(Vector2 from, Vector2 to, double over, Ease ease, Action<Vector2> step,
        CancellationToken token = default) => await Tween(over, ease, t => step(Lerp(from, to, t)), token);

    /// <summary>A part of the way, also before its start and beyond its end; at 1 exactly the end.</summary>
    public static float Lerp(float from, float to, float t) => t == 1 ? to : from + (to - from) * t;

    public static Vector2 Lerp(Vector2 from, Vector2 to, float t) => t == 1 ? to : from + (to - from) * t;

    public static SKColor Lerp(SKColor from, SKColor to, float t)
    {
        return new SKColor(Mix(from.Red, to.Red), Mix(from.Green, to.Green), Mix(from.Blue, to.Blue), Mix(from.Alpha, to.Alpha));

        byte Mix(float one, float other) => (byte)Math.Clamp(Lerp(one, other, t) + 0.5f, 0, 255);
    }

    /// <summary>
    /// Hands out the way from 0 to 1, once a frame. The interface and sounds go on in real time, everything else in that of the game. False
    /// when the thing died on the way.
    /// </summary>
    public static Task<bool> Play(this GameObject gameObject, double over, Ease ease, Action<float> step, CancellationToken token,
        bool isReal = false) => new TweenRun(gameObject, gameObject.Game.Clock, isReal || gameObject.IsInterface() || IsInRealTime, over, ease, step).Play(token);

    private static bool IsInterface(this GameObject gameObject) => gameObject.Find<Element>() is not null;

    private static float Delta(this GameObject gameObject) => gameObject.IsInterface() || IsInRealTime ? gameObject.Game.Clock.RealDelta : gameObject.Game.Clock.Delta;

    private sealed class Together(IReadOnlyList<GameObject> things) : IDestroyable
    {
        public bool IsAlive
        {
            get
            {
                for (var i = 0; i < things.Count; i++)
                {
                    if (!things[i].IsAlive) return false;
                }
                return true;
            }
        }

        public void SetScale(float size)
        {
            for (var i = 0; i < things.Count; i++) things[i].Scale = new Vector2(size);
        }
    }
}
