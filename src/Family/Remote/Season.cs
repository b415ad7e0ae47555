namespace Pawnhollow.Family;

/// <summary>A time of the year, or a feast, that the services have named.</summary>
public record Season
{
    [Stored("ID")] public string? ID { get; set; }
}
