namespace Pawnhollow;

/// <summary>The end of the log, as it grows.</summary>
public sealed class LogDebugMenu : DebuggerMenu
{
    public LogDebugMenu() => Add(new LogConsole().Fill());
}
