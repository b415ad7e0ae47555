namespace Pawnhollow.School;

[Stored("TeacherModeState")]
public sealed class TeacherModeState
{
    /// <summary>Index of the current code in the configured list.</summary>
    [Stored("currentCodeIndex")] public int CurrentCodeIndex { get; set; }
}
