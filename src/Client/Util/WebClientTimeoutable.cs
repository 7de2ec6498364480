namespace Vela.Client;

/// <summary>Downloads on the caller's thread, and gives up when the server is silent for so many milliseconds.</summary>
public sealed class WebClientTimeoutable(int timeout_ms)
{
    static readonly System.Net.Http.HttpClient Web = new(new SameHost()) { Timeout = Timeout.InfiniteTimeSpan };

    public int timeoutMS { get; set; } = timeout_ms;

    /// <summary>Throws on any failure; the file may then hold a part.</summary>
    public void DownloadFile(string address, string fileName) => Download(address, fileName).GetAwaiter().GetResult();

    async Task Download(string address, string fileName)
    {
        using var silence = new CancellationTokenSource(timeoutMS);
        using var response = await Web.GetAsync(address, HttpCompletionOption.ResponseHeadersRead, silence.Token).ConfigureAwait(false);
        response.EnsureSuccessStatusCode();
        using var stream = await response.Content.ReadAsStreamAsync(silence.Token).ConfigureAwait(false);
        using var file = File.Create(fileName);
        var buffer = new byte[1 << 16];
        while (true)
        {
            silence.CancelAfter(timeoutMS);
            var count = await stream.ReadAsync(buffer, silence.Token).ConfigureAwait(false);
            if (count == 0)
                return;
            file.Write(buffer, 0, count);
        }
    }
}
