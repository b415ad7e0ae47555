namespace Pawnhollow.School;

/// <summary>A request to add a profile to a class, stored until the school has answered.</summary>
[Stored("AwaitedClass")]
internal sealed class PendingClassJoin
{
    /// <summary>Id of the user who has made the request. It can only be sent while that user is signed in.</summary>
    [Stored("account")] public string Account { get; set; } = "";

    [Stored("child")] public string Child { get; set; } = "";

    [Stored("nickname")] public string Name { get; set; } = "";

    /// <summary>The entered class code, in capital letters.</summary>
    [Stored("code")] public string Code { get; set; } = "";

    /// <summary>Id of the class if an adult adds the profile to it, else empty.</summary>
    [Stored("class")] public string Class { get; set; } = "";
}
