namespace Pawnhollow.Engine;

/// <summary>Elements that belong together. It covers the rectangle above it until it is placed.</summary>
public class Group : Element
{
    public Group(string? name = null) : base(name) => this.Fill();
}
