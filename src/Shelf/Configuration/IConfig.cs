namespace Pawnhollow.Shelf;

/// <summary>What can be set of something, under a name.</summary>
public interface IConfig
{
    string Name { get; set; }
}
