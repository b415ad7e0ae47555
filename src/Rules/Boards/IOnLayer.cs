namespace Pawnhollow.Rules;

/// <summary>On a thing that belongs on a certain layer of its board.</summary>
public interface IOnLayer
{
    BoardLayer? Layer { get; }
}
