namespace Pawnhollow.Family;

/// <summary>A season or holiday named by the remote configuration.</summary>
public record Season
{
    [Stored("ID")] public string? ID { get; set; }
}
