using System.Net;
using System.Net.Sockets;

namespace Vela.Engine.Tests;

/// <summary>A web server on this machine that answers as the test says.</summary>
public sealed class LocalWeb : IDisposable
{
    readonly HttpListener _listener;

    public string Address { get; }

    public LocalWeb(Action<HttpListenerRequest, byte[], HttpListenerResponse> answer)
    {
        _listener = Listen();
        Address = _listener.Prefixes.Single();
        _ = Serve(answer);
    }

    /// <summary>Listens at a port that nobody else has.</summary>
    public static HttpListener Listen()
    {
        for (var tries = 20; ; tries--)
        {
            using var free = new TcpListener(IPAddress.Loopback, 0);
            free.Start();
            var listener = new HttpListener { Prefixes = { $"http://{free.LocalEndpoint}/" } };
            free.Stop();
            try
            {
                listener.Start();
                return listener;
            }
            catch (HttpListenerException) when (tries > 0)
            {
                // Another program was quicker.
            }
        }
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
                response.KeepAlive = false; // a busy listener may drop a connection unsaid, and what is then posted on it is lost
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
