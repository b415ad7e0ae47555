namespace Pawnhollow.Family;

/// <summary>Parameters of links to the family's games. All games use the same names, in upper or lower case.</summary>
public static class DeepLinkParameters
{
    /// <summary>Identifier of the game that sends a child or a parent to this one.</summary>
    public const string ReferrerApp = "referrerApp";

    /// <summary>Id of the profile that played in that other game.</summary>
    public const string ReferrerProfile = "referrerProfile";

    /// <summary>Id of the account that was signed in in that other game.</summary>
    public const string UserId = "userId";

    // The following parameters work for testers only.

    public const string TestDomain = "testDomain";

    public const string DeleteSharedLoginData = "deleteSharedLoginData";

    public const string EnableQAGUI = "QA";

    public const string DeleteDeviceSecret = "DeleteDeviceSecret";

    public const string SendDiagnostics = "send-diagnostics";

    public const string BypassSharedLoginStorage = "bypass-sls";
}
