namespace Pawnhollow.Rules;

/// <summary>A component that names the board layer on which its object is drawn.</summary>
public interface IOnLayer
{
    BoardLayer? Layer { get; }
}
