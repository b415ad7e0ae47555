namespace Pawnhollow.Core;

/// <summary>A problem report did not arrive. The status is that of the server, or 0 if it did not respond.</summary>
public class DiagnosticsReporterException(string message, int statusCode, Exception? inner = null) : ServiceException(message, inner)
{
    public int StatusCode => statusCode;
}
