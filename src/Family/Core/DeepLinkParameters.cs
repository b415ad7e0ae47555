namespace Pawnhollow.Family;

/// <summary>What a link to a game of the family may say. All its games use the same names, in upper or lower case.</summary>
public static class DeepLinkParameters
{
    /// <summary>The game that sends a child or a parent here.</summary>
    public const string ReferrerApp = "referrerApp";

    /// <summary>The child who played there.</summary>
    public const string ReferrerProfile = "referrerProfile";

    /// <summary>The account that was signed in there.</summary>
    public const string UserId = "userId";

    // Only testers are heard with the following ones.

    public const string TestDomain = "testDomain";

    public const string DeleteSharedLoginData = "deleteSharedLoginData";

    public const string EnableQAGUI = "QA";

    public const string DeleteDeviceSecret = "DeleteDeviceSecret";

    public const string SendDiagnostics = "send-diagnostics";

    public const string BypassSharedLoginStorage = "bypass-sls";
}
