using System.Collections.Concurrent;
using System.Net;

namespace Streethaul.Engine;

/// <summary>
/// Sends the web requests of one <see cref="Host"/>. Requests to chosen servers are answered inside the program: the caller sees no
/// difference, and no port is opened.
/// </summary>
public sealed class Web : IDisposable
{
    const int LargestBody = 64 << 20;

    readonly ConcurrentDictionary<string, Func<WebQuestion, WebAnswer>> localAnswers = new(StringComparer.OrdinalIgnoreCase);
    readonly Lazy<HttpClient> client = new(CreateClient);
    volatile bool isUnreachable;

    /// <summary>Whether the last request got no response at all, not even an error status.</summary>
    public bool IsUnreachable { get => isUnreachable; internal set => isUnreachable = value; }

    /// <param name="answer">Returns the response. It is called on worker threads, also several times at once.</param>
    public void AnswerLocally(string hostName, Func<WebQuestion, WebAnswer> answer) => localAnswers[hostName] = answer;

    internal async Task<WebAnswer> Send(WebQuestion question, CancellationToken abort)
    {
        if (localAnswers.TryGetValue(question.Address.Host, out var answer))
            return await Workers.Run(() => answer(question)).ConfigureAwait(false);
        using var message = ToMessage(question);
        using var reply = await client.Value.SendAsync(message, abort).ConfigureAwait(false);
        var body = await reply.Content.ReadAsByteArrayAsync(abort).ConfigureAwait(false);
        var headers = reply.Headers.Concat(reply.Content.Headers).SelectMany(h => h.Value, (h, value) => KeyValuePair.Create(h.Key, value));
        return new((int)reply.StatusCode, [.. headers], body);
    }

    // Responses aren't unpacked here. A caller that sets Accept-Encoding does it itself.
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
