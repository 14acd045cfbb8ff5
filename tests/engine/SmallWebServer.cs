using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Streethaul.Tests;

/// <summary>A real HTTP server on a free port of this machine, for tests that need a real connection.</summary>
sealed class SmallWebServer : IDisposable
{
    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly Func<string, string, (int Status, string Headers, byte[] Body)> answer;

    /// <param name="answer">Gets the request's head (request line and headers as received) and body, and returns the reply.</param>
    public SmallWebServer(Func<string, string, (int Status, string Headers, byte[] Body)> answer)
    {
        this.answer = answer;
        listener.Start();
        _ = Serve();
    }

    public string Address => $"127.0.0.1:{((IPEndPoint)listener.LocalEndpoint).Port}";

    async Task Serve()
    {
        try
        {
            while (true)
                _ = Answer(await listener.AcceptTcpClientAsync());
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException) { }
    }

    async Task Answer(TcpClient client)
    {
        using var _ = client;
        var stream = client.GetStream();
        var head = new StringBuilder();
        var one = new byte[1];
        while (!head.ToString().EndsWith("\r\n\r\n") && await stream.ReadAsync(one) == 1)
            head.Append((char)one[0]);
        var length = head.ToString().Split("\r\n").FirstOrDefault(l => l.StartsWith("Content-Length: ")) is { } l ? int.Parse(l[16..]) : 0;
        var body = new byte[length];
        await stream.ReadExactlyAsync(body);
        var reply = answer(head.ToString(), Encoding.UTF8.GetString(body));
        await stream.WriteAsync(Encoding.ASCII.GetBytes(
            $"HTTP/1.1 {reply.Status} Reply\r\nConnection: close\r\nContent-Length: {reply.Body.Length}\r\n{reply.Headers}\r\n"));
        await stream.WriteAsync(reply.Body);
    }

    public void Dispose() => listener.Dispose();
}
