namespace Pawnhollow.Rules;

/// <summary>Says on which layer of its board a thing belongs.</summary>
public interface IOnLayer
{
    BoardLayer? Layer { get; }
}
