namespace Pawnhollow;

/// <summary>Debug page with the latest lines of the log.</summary>
public sealed class LogDebugMenu : DebuggerMenu
{
    public LogDebugMenu() => Add(new LogConsole().Fill());
}
