namespace Pawnhollow.Core;

/// <summary>Gathers what a report holds.</summary>
public interface IDiagnosticReportBuilder
{
    /// <summary>Facts by name, in the order in which they are sent.</summary>
    IEnumerable<KeyValuePair<string, string>> GetMetadata();

    /// <summary>An archive and its name. It can be called from any thread.</summary>
    (byte[] Archive, string FileName) GetData();
}
