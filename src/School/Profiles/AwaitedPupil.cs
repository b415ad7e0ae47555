namespace Pawnhollow.School;

/// <summary>A pupil on its way to this computer.</summary>
[Stored("AwaitedPupil")]
internal sealed class AwaitedPupil
{
    [Stored("id")] public string Id { get; set; } = "";

    [Stored("nickname")] public string Name { get; set; } = "";
}
