/*
 * Starts one tween for each entry of a state, in parallel, and joins their tasks with All. The
 * private Apply picks the property by the entry's type and converts a world rotation to a local
 * angle first. Immediate states take the same path with duration 0.
 */
using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Animates position, rotation and size of its object, each with its own duration. Rotates in the shorter direction.</summary>
/// <example><code>
/// new TransformAnimator
/// {
///     { "visible", [new(TransformType.AnchorPosition, new Vector2(0, 20), 0.3, Ease.BackOut)] },
///     { "invisible", [new(TransformType.AnchorPosition, new Vector2(0, -200), 0.2, Ease.BackIn)] },
/// }
/// </code></example>
public sealed class TransformAnimator : StateAnimator<TransformData[]>
{
    [Self(Optional = true)] private readonly Element? element = null;

    protected override Task Apply(TransformData[] state, bool atOnce, CancellationToken token) =>
        All(state.Select(data => Apply(data, atOnce ? 0 : data.Duration, token)).ToArray());

    private Task Apply(TransformData data, double duration, CancellationToken token)
    {
        var (gameObject, to, ease) = (GameObject, data.Value, data.Ease);
        switch (data.Type)
        {
            case TransformType.Position:
                return gameObject.MoveInWorld(to, duration, ease, token: token);
            case TransformType.LocalPosition:
                return gameObject.Move(to, duration, ease, token: token);
            case TransformType.Rotation:
                // The world rotation includes the ancestors, so only the missing difference is
                // added to the local angle. With a parent at 30 and a local 10, target 90 gives 10
                // + 90 - 40 = 60.
                return Rotate(gameObject.Rotation + to.X - gameObject.WorldRotation);
            case TransformType.LocalRotation:
                return Rotate(to.X);
            case TransformType.LocalScale:
                return gameObject.Scale(to, duration, ease, token: token);
            // The anchor and size entries need an Element; on an object without one they reach the
            // default case and complete without effect.
            case TransformType.AnchorPosition when element is not null:
                return Change(element.AnchoredPosition, value => element.AnchoredPosition = value);
            case TransformType.AnchorMax when element is not null:
                return Change(element.AnchorMax, value => element.AnchorMax = value);
            case TransformType.AnchorMin when element is not null:
                return Change(element.AnchorMin, value => element.AnchorMin = value);
            case TransformType.SizeDelta when element is not null:
                return Change(element.SizeDelta, value => element.SizeDelta = value);
            default:
                return Task.CompletedTask;
        }

        // Starts from an angle equivalent to the current one but within 180 degrees of the target.
        // From 350 to 10 the remainder is 20, so it turns from -10 to 10.
        Task Rotate(float angle) =>
            gameObject.Rotate(angle, duration, ease, angle - MathF.IEEERemainder(angle - gameObject.Rotation, 360), token);

        Task Change(Vector2 from, Action<Vector2> set) => gameObject.Play(duration, ease, t => set(Tweens.Lerp(from, to, t)), token);
    }
}
