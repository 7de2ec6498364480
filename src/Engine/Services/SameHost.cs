namespace Vela.Engine;

/// <summary>
/// The way to the web for all who ask there. A server may send the question on, but only within itself: nothing that was sent,
/// such as a password or a player's photo, reaches another host, and nothing is taken from one that nobody has chosen.
/// </summary>
public sealed class SameHost() : DelegatingHandler(new SocketsHttpHandler { AllowAutoRedirect = false })
{
    const int MostSteps = 5;

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken end)
    {
        for (var step = 0; ; step++)
        {
            var response = await base.SendAsync(request, end);
            if ((int)response.StatusCode is not (301 or 302 or 303 or 307 or 308) || response.Headers.Location is not { } place)
                return response;
            var (asked, next) = (request.RequestUri!, new Uri(request.RequestUri!, place));
            var isAnswerElsewhere = (int)response.StatusCode is 303 || (int)response.StatusCode < 303 && request.Method == HttpMethod.Post;
            response.Dispose();
            if (!IsSame(asked, next))
                throw new HttpRequestException($"{asked.Authority} sends on to {next.Authority}, which isn't asked");
            if (step == MostSteps)
                throw new HttpRequestException($"{asked.Authority} sends on without end");
            request.RequestUri = next;
            if (isAnswerElsewhere) // what was sent has arrived
                (request.Method, request.Content) = (HttpMethod.Get, null);
        }
    }

    /// <summary>Also when it asks for a safe line.</summary>
    static bool IsSame(Uri asked, Uri next) => asked.Host == next.Host
        && (asked.Scheme == next.Scheme && asked.Port == next.Port || asked is { Scheme: "http", IsDefaultPort: true } && next is { Scheme: "https", IsDefaultPort: true });
}
