using System.Linq.Expressions;
using System.Numerics;
using System.Reflection;

namespace Pawnhollow.Engine;

/// <summary>
/// Animates an object or a number of one of its components. <c>path</c> is relative to the animator's object; an empty path means that
/// object. Starts from the current value, unless the first key is at time 0.
/// </summary>
public abstract class Track
{
    /// <summary>Horizontal position relative to the parent.</summary>
    public static Track X(string path, params Keyframe[] keys) =>
        new FloatTrack<GameObject>(path, gameObject => gameObject.Position.X,
            (gameObject, x) => gameObject.Position = gameObject.Position with { X = x }, keys);

    /// <summary>Vertical position relative to the parent, upwards.</summary>
    public static Track Y(string path, params Keyframe[] keys) =>
        new FloatTrack<GameObject>(path, gameObject => gameObject.Position.Y,
            (gameObject, y) => gameObject.Position = gameObject.Position with { Y = y }, keys);

    /// <summary>Rotation in degrees, counterclockwise.</summary>
    public static Track Turn(string path, params Keyframe[] keys) =>
        new FloatTrack<GameObject>(path, gameObject => gameObject.Rotation, (gameObject, turn) => gameObject.Rotation = turn, keys);

    /// <summary>Uniform scale.</summary>
    public static Track Scale(string path, params Keyframe[] keys) =>
        new FloatTrack<GameObject>(path, gameObject => gameObject.Scale.Y, (gameObject, scale) => gameObject.Scale = new Vector2(scale), keys);

    public static Track Width(string path, params Keyframe[] keys) =>
        new FloatTrack<GameObject>(path, gameObject => gameObject.Scale.X, (gameObject, width) => gameObject.Scale = gameObject.Scale with { X = width }, keys);

    public static Track Height(string path, params Keyframe[] keys) =>
        new FloatTrack<GameObject>(path, gameObject => gameObject.Scale.Y,
            (gameObject, height) => gameObject.Scale = gameObject.Scale with { Y = height }, keys);

    /// <summary>Opacity, 0 to 1.</summary>
    public static Track Opacity(string path, params Keyframe[] keys) => Number<Visual>(path, visual => visual.Opacity, keys);

    /// <summary>Any numeric property of a component: <c>Track.Number&lt;Camera&gt;("", camera => camera.Size, ...)</c>.</summary>
    public static Track Number<T>(string path, Expression<Func<T, float>> number, params Keyframe[] keys) where T : class
    {
        if (number.Body is not MemberExpression { Member: PropertyInfo { CanWrite: true } property })
            throw new ArgumentException($"{number} is no property that can be set.", nameof(number));
        var (get, set) = (property.GetMethod!.CreateDelegate<Func<T, float>>(), property.SetMethod!.CreateDelegate<Action<T, float>>());
        return new FloatTrack<T>(path, get, set, keys);
    }

    /// <summary>Changes the sprite's picture at certain times.</summary>
    public static Track Picture(string path, params (float Time, string Picture)[] changes) =>
        new DiscreteTrack<Sprite, string>(path, (sprite, picture) => sprite.Picture = sprite.Game.Content.Get<Picture>(picture), changes);

    /// <summary>Activates or deactivates the object at certain times.</summary>
    public static Track Active(string path, params (float Time, bool Active)[] changes) =>
        new DiscreteTrack<GameObject, bool>(path, (gameObject, active) => gameObject.Active = active, changes);

    /// <summary>Binds the track to an object. The result applies a time of the clip.</summary>
    internal abstract Action<float> On(GameObject root);

    /// <summary>Finds the target, including inactive objects. Throws if it doesn't exist.</summary>
    protected static T Find<T>(GameObject root, string path) where T : class
    {
        var gameObject = path.Length == 0 ? root : root.Child(path) ?? root.Descendant(path)
            ?? throw new MissingReferenceException($"There is no object \"{path}\" below {root.Path}.");
        return gameObject as T ?? gameObject.Find<T>() ?? throw new MissingReferenceException($"{gameObject.Path} has no {typeof(T).Name}.");
    }
}
