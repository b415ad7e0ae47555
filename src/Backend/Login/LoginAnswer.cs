using System.Web;

namespace Pawnhollow.Backend;

/// <summary>What the browser brings back from the page on which people sign in. No record: its text form would show the code.</summary>
internal sealed class LoginAnswer
{
    public string Code { get; private init; } = "";

    public string State { get; private init; } = "";

    public string Error { get; private init; } = "";

    /// <summary>Null when an address has nothing to do with a login, such as that of a page's icon.</summary>
    public static LoginAnswer? Read(Uri address)
    {
        var query = HttpUtility.ParseQueryString(address.Query);
        var answer = new LoginAnswer { Code = query["code"] ?? "", State = query["state"] ?? "", Error = query["error"] ?? "" };
        return answer.Code.Length + answer.Error.Length > 0 ? answer : null;
    }
}
