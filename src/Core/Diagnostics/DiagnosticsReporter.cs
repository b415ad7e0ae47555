using System.Net;

namespace Pawnhollow.Core;

/// <summary>Sends a problem report as a form with archive, message and metadata. Authenticates the request if a user is signed in.</summary>
public sealed class DiagnosticsReporter(DiagnosticsReporterSettings settings, IDiagnosticReportBuilder reportBuilder, WebRequests web,
    IAuthenticator? authenticator = null) : IDiagnosticsReporter
{
    /// <summary>In seconds. A full archive takes long on a slow connection.</summary>
    private const double Timeout = 120;

    public async Task Report(string message, CancellationToken token = default, IProgress<float>? progress = null)
    {
        if (settings.EndPoint.Length == 0) throw new DiagnosticsReporterException("No address for problem reports is configured.", 0);
        // Pack on another thread, since it takes longer than a frame.
        var (archive, fileName) = await Until(Task.Run(reportBuilder.GetData, token), token);
        var headers = AuthorizationHeaders();
        try
        {
            try
            {
                await Send();
            }
            catch (WebRequestException exception) when (headers.Count > 0
                && (HttpStatusCode)exception.StatusCode is HttpStatusCode.Unauthorized or HttpStatusCode.Forbidden)
            {
                // The report may be about this very login, so it must arrive without it.
                headers.Clear();
                await Send();
            }
        }
        catch (WebRequestException exception)
        {
            throw exception.Failure == WebFailure.Connection
                ? new DiagnosticsReporterNetworkException($"Network Error: {exception.Message}", exception.StatusCode, exception)
                : new DiagnosticsReporterException(exception.Message, exception.StatusCode, exception);
        }

        async Task Send()
        {
            using var request = new HttpRequestMessage(HttpMethod.Post, settings.EndPoint) { Content = Form(message, archive, fileName) };
            foreach (var (name, value) in headers) request.Headers.TryAddWithoutValidation(name, value);
            await web.Send(request, Timeout, progress, token);
        }
    }

    private MultipartFormDataContent Form(string message, byte[] archive, string fileName)
    {
        var form = new MultipartFormDataContent();
        form.AddFile(fileName, "application/zip", archive);
        form.AddText("message", message);
        foreach (var (name, value) in reportBuilder.GetMetadata()) form.AddText(name, value);
        return form;
    }

    private Dictionary<string, string> AuthorizationHeaders()
    {
        var headers = new Dictionary<string, string>();
        if (authenticator is { CanAuthenticate: true }) authenticator.AuthenticateRequestHeaders(headers);
        return headers;
    }
}
