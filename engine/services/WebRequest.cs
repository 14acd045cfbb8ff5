using System.Text;

namespace Streethaul.Engine;

public enum WebResult
{
    Waiting,
    Success,

    /// <summary>The server responded with a status of 400 or above.</summary>
    BadStatus,

    /// <summary>There was no response: no network, no such server, no secure connection, or no answer in time.</summary>
    NoAnswer,
    Aborted,
}

/// <summary>
/// One request to a web server. A routine sends it, yields it to wait for the response, and then reads the result. After
/// <see cref="IsDone"/> nothing in it changes any more.
/// </summary>
public sealed class WebRequest(string method, string address, byte[]? body = null) : IWait, IDisposable
{
    readonly List<KeyValuePair<string, string>> headers = [];
    readonly CancellationTokenSource abort = new();
    volatile WebResult result;
    WebAnswer? answer;

    public static WebRequest Get(string address) => new("GET", address);

    public static WebRequest PostForm(string address, IEnumerable<KeyValuePair<string, string>> fields)
    {
        var form = string.Join('&', fields.Select(f => $"{Encode(f.Key)}={Encode(f.Value)}"));
        return new WebRequest("POST", address, Encoding.UTF8.GetBytes(form)).SetHeader("Content-Type", "application/x-www-form-urlencoded");
    }

    /// <summary>A field without a value is sent as an empty text.</summary>
    static string Encode(string? text) => Uri.EscapeDataString(text ?? "").Replace("%20", "+");

    public static WebRequest PutJson(string address, string json) =>
        new WebRequest("PUT", address, Encoding.UTF8.GetBytes(json)).SetHeader("Content-Type", "application/json");

    public int RedirectLimit { get; set; } = 32;

    /// <summary>The address that responded. After a redirect it differs from the one that was requested.</summary>
    public string Address { get; private set; } = address;

    public WebResult Result => result;
    public bool IsDone => result != WebResult.Waiting;
    bool IWait.IsOver(Host host) => IsDone;

    /// <summary>The status of the response, or 0 if there was none.</summary>
    public int Status => IsDone ? answer?.Status ?? 0 : 0;
    public byte[] Bytes => IsDone ? answer?.Body ?? [] : [];
    public string Text => Encoding.UTF8.GetString(Bytes);

    /// <summary>A header of the response, or null.</summary>
    public string? Header(string name) => IsDone ? answer?.Header(name) : null;

    /// <summary>The reason why the request failed, or null.</summary>
    public string? Error { get; private set; }

    /// <summary>Sets a header. Headers are sent in the order in which they were set.</summary>
    public WebRequest SetHeader(string name, string value)
    {
        headers.RemoveAll(h => h.Key.Equals(name, StringComparison.OrdinalIgnoreCase));
        headers.Add(new(name, value));
        return this;
    }

    public WebRequest Send() => Send(Timeout.InfiniteTimeSpan);

    /// <summary>
    /// Sends the request through the running host. It never throws for a request that fails, not even for an
    /// invalid address: see <see cref="Result"/>.
    /// </summary>
    /// <param name="timeout">The time after which the request fails if there is no response.</param>
    public WebRequest Send(TimeSpan timeout)
    {
        var host = Host.Current ?? throw new InvalidOperationException("No host is running that could send a request.");
        _ = Finish(host.Web, timeout);
        return this;
    }

    async Task Finish(Web web, TimeSpan timeout)
    {
        try
        {
            answer = await FollowRedirects(web).WaitAsync(timeout).ConfigureAwait(false);
            Error = answer.Status < 400 ? null : $"HTTP status {answer.Status}";
            web.IsUnreachable = false;
            result = answer.Status < 400 ? WebResult.Success : WebResult.BadStatus;
        }
        catch (TimeoutException)
        {
            abort.Cancel();
            Error = $"no answer within {timeout.TotalSeconds:0} seconds";
            web.IsUnreachable = true;
            result = WebResult.NoAnswer;
        }
        catch (OperationCanceledException)
        {
            Error = "Request aborted";
            web.IsUnreachable = true;
            result = WebResult.Aborted;
        }
        catch (Exception e)
        {
            Error = e.Message;
            web.IsUnreachable = true;
            result = WebResult.NoAnswer;
        }
    }

    async Task<WebAnswer> FollowRedirects(Web web)
    {
        var question = new WebQuestion(method, new Uri(Address), headers, body);
        for (var redirects = 0; ; redirects++)
        {
            var reply = await web.Send(question, abort.Token).ConfigureAwait(false);
            if (redirects >= RedirectLimit || !IsRedirect(reply.Status) || reply.Header("Location") is not { } location)
                return reply;
            question = Redirected(question, new Uri(question.Address, location), reply.Status);
            Address = question.Address.AbsoluteUri;
        }
    }

    static bool IsRedirect(int status) => status is 301 or 302 or 303 or 307 or 308;

    // Only status 307 and 308 ask for the form to be sent again. After the others it has been accepted, and the new address is a page to
    // read.
    static WebQuestion Redirected(WebQuestion question, Uri address, int status) =>
        status >= 307 || question.Body == null
            ? question with { Address = address }
            : new("GET", address, [.. question.Headers.Where(h => !h.Key.StartsWith("Content-"))], null);

    public void Abort() => abort.Cancel();

    /// <summary>Aborts the request if it is still running.</summary>
    public void Dispose() => Abort();
}
