namespace Pawnhollow.Engine;

public static class DestroyableExtensions
{
    /// <summary>The thing itself, or null when it is gone: <c>target.IfAlive()?.Hop()</c>.</summary>
    public static T? IfAlive<T>(this T? thing) where T : class => thing is IDestroyable { IsAlive: false } ? null : thing;

    /// <summary>Takes out what is gone or was never there, and keeps the order of the others.</summary>
    public static void Clean<T>(this List<T> list) where T : class => list.RemoveAll(item => item.IfAlive() is null);
}
