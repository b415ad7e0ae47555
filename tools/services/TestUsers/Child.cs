using System.Text.Json.Nodes;

namespace Pawnhollow.LocalServices;

public sealed class Child
{
    public required string Id { get; init; }

    /// <summary>ID of the family account.</summary>
    public required string Parent { get; set; }

    public required string Nickname { get; set; }

    /// <summary>Date of birth as year, month (0 to 11) and day.</summary>
    public int[]? Birthday { get; set; }

    public string? Face { get; set; }

    /// <summary>Records that the family games have stored for the child, by "game/type".</summary>
    public Dictionary<string, JsonObject> Records { get; init; } = [];
}
