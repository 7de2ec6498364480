using System.Net;
using System.Net.Sockets;

namespace Vela.Engine.Tests;

/// <summary>A web server on this machine that answers as the test says.</summary>
public sealed class LocalWeb : IDisposable
{
    readonly HttpListener _listener = new();

    public string Address { get; }

    public LocalWeb(Action<HttpListenerRequest, byte[], HttpListenerResponse> answer)
    {
        using (var free = new TcpListener(IPAddress.Loopback, 0))
        {
            free.Start();
            Address = $"http://{free.LocalEndpoint}/";
        }
        _listener.Prefixes.Add(Address);
        _listener.Start();
        _ = Serve(answer);
    }

    async Task Serve(Action<HttpListenerRequest, byte[], HttpListenerResponse> answer)
    {
        while (_listener.IsListening)
        {
            try
            {
                var context = await _listener.GetContextAsync();
                var body = new MemoryStream();
                await context.Request.InputStream.CopyToAsync(body);
                using var response = context.Response;
                answer(context.Request, body.ToArray(), response);
            }
            catch (Exception e) when (e is HttpListenerException or ObjectDisposedException or IOException)
            {
                // The test is over or hung up.
            }
        }
    }

    public void Dispose() => _listener.Close();
}
