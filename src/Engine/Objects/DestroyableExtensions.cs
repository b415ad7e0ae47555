namespace Pawnhollow.Engine;

public static class DestroyableExtensions
{
    /// <summary>Returns the object, or null if it is destroyed: <c>target.IfAlive()?.Hop()</c>.</summary>
    public static T? IfAlive<T>(this T? target) where T : class => target is IDestroyable { IsAlive: false } ? null : target;

    /// <summary>Removes null entries and destroyed objects, and keeps the order of the others.</summary>
    public static void Clean<T>(this List<T> list) where T : class => list.RemoveAll(item => item.IfAlive() is null);
}
