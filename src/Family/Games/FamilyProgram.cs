namespace Pawnhollow.Family;

/// <summary>How a game of the family is started on this computer.</summary>
[Stored("FamilyProgram")]
public sealed class FamilyProgram
{
    /// <summary>The whole path of the program.</summary>
    [Stored("program")] public string Program { get; set; } = "";

    /// <summary>What stands behind its name before the link. Another program has written it, so there may be gaps.</summary>
    [Stored("arguments")] public List<string?>? Arguments { get; set; }
}
