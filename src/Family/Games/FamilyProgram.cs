namespace Pawnhollow.Family;

/// <summary>The command that starts an installed game.</summary>
[Stored("FamilyProgram")]
public sealed class FamilyProgram
{
    /// <summary>Full path of the executable.</summary>
    [Stored("program")] public string Program { get; set; } = "";

    /// <summary>Arguments before the link. Another program writes this file, so entries can be null.</summary>
    [Stored("arguments")] public List<string?>? Arguments { get; set; }
}
