namespace Pawnhollow.Engine;

/// <summary>Thrown if a destroyed object is used. Check with <c>target.IfAlive()</c> first where that can happen.</summary>
public sealed class ObjectDestroyedException(string what) : InvalidOperationException($"{what} was destroyed and can't be used any more.");
