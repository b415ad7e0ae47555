namespace Pawnhollow.Engine;

/// <summary>A container without a layout of its own. Fills its parent until it is positioned.</summary>
public class Group : Element
{
    public Group(string? name = null) : base(name) => this.Fill();
}
