namespace Pawnhollow.Engine;

/// <summary>What a puppet looks like: its drawing below assets/art, the colours of its side, and what it wears.</summary>
internal sealed record PuppetAppearance(string Drawing, string? Colours = null, string? Outfit = null)
{
    /// <summary>"king" of "pieces/king". Clips and parts are named after it.</summary>
    public string Kind => Drawing[(Drawing.LastIndexOf('/') + 1)..];

    /// <summary>The name of a group's picture in these colours.</summary>
    public string InColours(string group) => Colours is null ? group : $"{group}@{Colours}";
}
