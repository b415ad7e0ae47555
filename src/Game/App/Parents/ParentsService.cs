using System.Net;
using Pawnhollow.Backend;

namespace Pawnhollow;

/// <summary>Client of the web service for parents who have no account.</summary>
public sealed class ParentsService(WebRequests requests, Log log, ServiceAddresses? addresses = null)
{
    public bool IsConfigured => addresses is { Parents.Length: > 0 };

    /// <summary>Creates the user of a parent, or updates it.</summary>
    /// <param name="isKnown">Whether the service has created the user before.</param>
    /// <param name="locale">The language of the parent, such as "nb-NO".</param>
    public Task<BackendResponse> SaveUser(ParentAccount account, bool isKnown, string locale)
    {
        List<KeyValuePair<string, string>> form = [new("action", isKnown ? "update_user" : "create_user"), new("uuid", account.Uuid)];
        if (account.Email is { Length: > 0 } email) form.Add(new("email", email));
        form.Add(new("newsletter", account.Newsletter ? "true" : "false"));
        form.Add(new("locale", locale));
        return Post(form);
    }

    /// <summary>Requests a certificate with the name of a child. The response contains the id of the request.</summary>
    public Task<BackendResponse> RequestCertificate(string parent, string child) =>
        Post([new("action", "request_certificate"), new("uuid", parent), new("name", child)]);

    /// <summary>Sends a form and returns the response, even a rejection. If there is none, returns an empty one without errors.</summary>
    private async Task<BackendResponse> Post(IEnumerable<KeyValuePair<string, string>> form)
    {
        if (!IsConfigured) return new BackendResponse();
        using var request = new HttpRequestMessage(HttpMethod.Post, addresses!.Parents) { Content = new FormUrlEncodedContent(form) };
        try
        {
            return Read((await requests.Send(request)).Text, true);
        }
        catch (WebRequestException exception)
        {
            log.Info($"The request to the parent service failed: {exception.Message}");
            // After a server error or an overload, the body says nothing about the form.
            return exception.StatusCode >= (int)HttpStatusCode.InternalServerError || ServiceFaults.Of(exception) == ServiceFault.NoAnswer
                ? new BackendResponse() : Read(exception.Body, false);
        }
    }

    /// <summary>An unreadable response counts as none.</summary>
    private BackendResponse Read(string answer, bool isTaken)
    {
        try
        {
            if (ServiceAnswer.Find<BackendResponse>(answer) is not { } response) return new BackendResponse();
            response.IsAccepted = isTaken && response.Errors is not { Count: > 0 };
            return response;
        }
        catch (UnreadableAnswerException exception)
        {
            log.Info($"Unexpected response from the parent service: {exception.Message}");
            return new BackendResponse();
        }
    }
}
