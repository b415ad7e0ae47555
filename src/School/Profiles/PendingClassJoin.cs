namespace Pawnhollow.School;

/// <summary>A class that a child joins, as long as the school has not taken it in.</summary>
[Stored("AwaitedClass")]
internal sealed class PendingClassJoin
{
    /// <summary>The user who has asked for it. Only with his login the school can be asked.</summary>
    [Stored("account")] public string Account { get; set; } = "";

    [Stored("child")] public string Child { get; set; } = "";

    [Stored("nickname")] public string Name { get; set; } = "";

    /// <summary>What the child has typed.</summary>
    [Stored("code")] public string Code { get; set; } = "";

    /// <summary>The id of the class, where a grown-up has asked, who has it among his own.</summary>
    [Stored("class")] public string Class { get; set; } = "";
}
