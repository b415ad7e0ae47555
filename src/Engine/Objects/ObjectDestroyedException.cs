namespace Pawnhollow.Engine;

/// <summary>Something was used that has been destroyed. Ask <c>thing.IfAlive()</c> first when that can happen.</summary>
public sealed class ObjectDestroyedException(string what) : InvalidOperationException($"{what} was destroyed and can't be used any more.");
