namespace Pawnhollow.Engine;

/// <summary>Something was used that has been destroyed. Ask <c>thing.Alive()</c> first when that can happen.</summary>
public sealed class GoneException(string what) : InvalidOperationException($"{what} was destroyed and can't be used any more.");
