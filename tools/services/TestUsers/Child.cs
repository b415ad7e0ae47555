using System.Text.Json.Nodes;

namespace Pawnhollow.LocalServices;

/// <summary>A child of a family account.</summary>
public sealed class Child
{
    public required string Id { get; init; }

    /// <summary>The id of the account.</summary>
    public required string Parent { get; set; }

    public required string Nickname { get; set; }

    /// <summary>Year, month from 0, day.</summary>
    public int[]? Birthday { get; set; }

    public string? Face { get; set; }

    /// <summary>What the games of the family have kept of it, by game and kind.</summary>
    public Dictionary<string, JsonObject> Records { get; init; } = [];
}
