namespace Pawnhollow.Core;

/// <summary>Builds the content of a problem report.</summary>
public interface IDiagnosticReportBuilder
{
    /// <summary>Returns names and values in the order in which they are sent.</summary>
    IEnumerable<KeyValuePair<string, string>> GetMetadata();

    /// <summary>Returns an archive and its file name. Can be called from any thread.</summary>
    (byte[] Archive, string FileName) GetData();
}
