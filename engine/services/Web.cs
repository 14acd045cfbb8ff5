using System.Collections.Concurrent;
using System.Net;

namespace Streethaul.Engine;

/// <summary>
/// The way out of one host to web servers. A host name can be answered inside the program instead: who asks sees no
/// difference, and no port is opened.
/// </summary>
public sealed class Web : IDisposable
{
    const int LargestBody = 64 << 20;

    readonly ConcurrentDictionary<string, Func<WebQuestion, WebAnswer>> inside = new(StringComparer.OrdinalIgnoreCase);
    readonly Lazy<HttpClient> client = new(CreateClient);
    volatile bool isUnreachable;

    /// <summary>The last question got no answer at all, not even a refusal.</summary>
    public bool IsUnreachable { get => isUnreachable; internal set => isUnreachable = value; }

    /// <param name="answer">Called on worker threads, several at once.</param>
    public void AnswerInside(string hostName, Func<WebQuestion, WebAnswer> answer) => inside[hostName] = answer;

    internal async Task<WebAnswer> Send(WebQuestion question, CancellationToken abort)
    {
        if (inside.TryGetValue(question.Address.Host, out var answer))
            return await Workers.Run(() => answer(question)).ConfigureAwait(false);
        using var message = ToMessage(question);
        using var reply = await client.Value.SendAsync(message, abort).ConfigureAwait(false);
        var body = await reply.Content.ReadAsByteArrayAsync(abort).ConfigureAwait(false);
        var headers = reply.Headers.Concat(reply.Content.Headers).SelectMany(h => h.Value, (h, value) => KeyValuePair.Create(h.Key, value));
        return new((int)reply.StatusCode, [.. headers], body);
    }

    // Bodies arrive as they were sent: who sets Accept-Encoding unpacks them himself.
    static HttpClient CreateClient() =>
        new(new SocketsHttpHandler { AllowAutoRedirect = false, AutomaticDecompression = DecompressionMethods.None, UseCookies = false })
        {
            Timeout = Timeout.InfiniteTimeSpan,
            MaxResponseContentBufferSize = LargestBody,
        };

    static HttpRequestMessage ToMessage(WebQuestion question)
    {
        var message = new HttpRequestMessage(new HttpMethod(question.Method), question.Address);
        if (question.Body != null)
            message.Content = new ByteArrayContent(question.Body);
        foreach (var (name, value) in question.Headers)
            if (!message.Headers.TryAddWithoutValidation(name, value))
                (message.Content ??= new ByteArrayContent([])).Headers.TryAddWithoutValidation(name, value);
        return message;
    }

    public void Dispose()
    {
        if (client.IsValueCreated)
            client.Value.Dispose();
    }
}
