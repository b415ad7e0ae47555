namespace Pawnhollow.Core;

/// <summary>A report did not arrive. The status is that of the server, 0 when it did not answer.</summary>
public class DiagnosticsReporterException(string message, int statusCode, Exception? inner = null) : ServiceException(message, inner)
{
    public int StatusCode => statusCode;
}
