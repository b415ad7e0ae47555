using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>What is kept of the padlock before the teacher's tools.</summary>
[Stored("TeacherModeState")]
public sealed class TeacherModeState
{
    [Stored("active")] public bool Active { get; set; }

    /// <summary>The place of the code that holds now.</summary>
    [Stored("currentCodeIndex")] public int CurrentCodeIndex { get; set; }
}
