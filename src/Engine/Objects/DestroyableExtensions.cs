namespace Pawnhollow.Engine;

public static class DestroyableExtensions
{
    /// <summary>Returns the object, or null if it is destroyed: <c>target.IfAlive()?.Hop()</c>.</summary>
    public static T? IfAlive<T>(this T? target) where T : class => target is IDestroyable { IsAlive: false } ? null : target;
}
