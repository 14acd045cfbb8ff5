using System.Collections;
using System.Text.Json.Nodes;

namespace Streethaul.Util;

/// <summary>
/// Sends requests to the game's own web API. Callers pass a path, and get the parsed answer one or more frames later. A request that
/// fails is repeated a few times, and then reported by <see cref="OnApiError"/>.
/// </summary>
public sealed class APICallManager : Singleton<APICallManager>
{
    internal const int MaxRepostCount = 3;

    string platform = "";

    public delegate bool ApiDataEvent(JsonObject data, Request request);
    public delegate void ApiErrorEvent(ErrorType type, Request request);

    public enum Method { POST, GET, PUT, DELETE }

    public enum ErrorType { CALL_ERROR = 10, PARSE_ERROR = 20, SUCCESS_ERROR = 30, SPECIAL_ERROR = 40 }

    /// <summary>Receives every parsed answer first. If it returns false, the answer isn't passed on.</summary>
    public static ApiDataEvent? OnApiData
    {
        get => ApiListeners.Current.Data;
        set => ApiListeners.Current.Data = value;
    }

    public static event ApiErrorEvent? OnApiError
    {
        add => ApiListeners.Current.Error += value;
        remove => ApiListeners.Current.Error -= value;
    }

    public static bool IsInstantiated => Exists;
    public static string APICallurl => Config.URL_PROTOCOL + Config.API_URL + "/";
    public static string APPVersion => $"{Config.APP_VERSION}";

    public void SetPlatform(string plat) => platform = plat;

    public string GetPlatform() =>
        platform != "" ? platform : OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "macOS" : "Linux";

    public void Get(string path, Action<JsonObject>? onSuccess, Action<string>? onFail) =>
        Send(new(Method.GET, path) { OnSuccess = onSuccess, OnFail = onFail });

    public void Get(Dictionary<string, string>? data, string path, Action<JsonObject>? onSuccess, Action<string>? onFail) =>
        Send(new(Method.GET, path) { dictionary = data ?? [], OnSuccess = onSuccess, OnFail = onFail });

    public void Get(Dictionary<string, string>? data, string path, Action<Request>? onSuccessRequest, Action<string>? onFail) =>
        Send(new(Method.GET, path) { dictionary = data ?? [], OnSuccessRequest = onSuccessRequest, OnFail = onFail });

    /// <summary>The picture is returned in <see cref="Request.texture"/>.</summary>
    public void GetTexture(Dictionary<string, string>? data, string path, Action<Request>? onSuccessRequest, Action<string>? onFail) =>
        Send(new(Method.GET, path) { dictionary = data ?? [], getTexture = true, OnSuccessRequest = onSuccessRequest, OnFail = onFail });

    public void GetNoReget(Dictionary<string, string>? data, string path, Action<JsonObject>? onSuccess, Action<string>? onFail) =>
        Send(new(Method.GET, path) { dictionary = data ?? [], OnSuccess = onSuccess, OnFail = onFail, count = MaxRepostCount });

    /// <summary>Sends only the game's version and platform.</summary>
    public void Post(string path, Action<JsonObject>? onSuccess, Action<string>? onFail, bool silent = false) =>
        Send(NewPost(path, onSuccess, onFail, silent).setData(new WebForm()));

    public void Post(
        Dictionary<string, string>? data,
        string path,
        Action<JsonObject>? onSuccess,
        Action<string>? onFail,
        bool silent = false) =>
        Send(NewPost(path, onSuccess, onFail, silent).setData(data));

    /// <summary>Adds the game's version and platform to the form, and sends it.</summary>
    public void Post(WebForm? data, string path, Action<JsonObject>? onSuccess, Action<string>? onFail) =>
        Send(NewPost(path, onSuccess, onFail, silent: false).setData(data));

    static Request NewPost(string path, Action<JsonObject>? onSuccess, Action<string>? onFail, bool silent) =>
        new(Method.POST, path) { OnSuccess = onSuccess, OnFail = onFail, silent = silent };

    public void PostNoRepost(Dictionary<string, string>? data, string path, Action<JsonObject>? onSuccess, Action<string>? onFail) =>
        Send(new Request(Method.POST, path) { OnSuccess = onSuccess, OnFail = onFail, count = MaxRepostCount }.setData(data));

    /// <summary>Adds the game's version and platform to the object, and sends it as PUT. Errors aren't reported.</summary>
    public void Post(JsonObject? data, string path, Action<JsonObject>? onSuccess, Action<string>? onFail) =>
        Send(new Request(Method.PUT, path) { OnSuccess = onSuccess, OnFail = onFail, silent = true }.setData(data));

    // ---- requests whose errors aren't reported ----

    public void PostSilent(string path, Action<JsonObject>? onSuccess, Action<string>? onFail) =>
        Post(path, onSuccess, onFail, silent: true);

    public void PostSilent(Dictionary<string, string>? data, string path, Action<JsonObject>? onSuccess, Action<string>? onFail) =>
        Post(data, path, onSuccess, onFail, silent: true);

    public void PostSilent(JsonObject? data, string path, Action<JsonObject>? onSuccess, Action<string>? onFail) =>
        Post(data, path, onSuccess, onFail);

    /// <summary>Sends a request again that has failed.</summary>
    public void RetryRequest(Request request) => Send(request);

    public static int GetResponseCode(WebRequest request) => request.Status;

    /// <summary>The result is false, too, if the settings contain no address for this test.</summary>
    public void CheckInternetConnection(Action<bool>? onCheck)
    {
        if (onCheck is not null)
            StartRoutine(Check(onCheck));
    }

    static IEnumerator Check(Action<bool> onCheck)
    {
        if (ServerSettings.Current.ConnectivityCheck is not { Length: > 0 } place)
        {
            onCheck(false);
            yield break;
        }
        using var request = WebRequest.Get(Config.URL_PROTOCOL_STANDARD + place).Send();
        yield return request;
        SafeSceneComponent.SafeAction(() => onCheck(request.Result == WebResult.Success), onError: null);
    }

    Dictionary<string, string> VersionFields() => new() { ["APP_VERSION"] = APPVersion, ["DEVICE_PLATFORM"] = GetPlatform() };

    void Send(Request request)
    {
        if (request.HasNothingToSend)
            request.setData(new WebForm());
        StartRoutine(ApiAttempts.Run(request));
    }

    /// <summary>
    /// A request to the API together with its result. A caller that creates a request must also dispose of it.
    /// </summary>
    public sealed class Request(Method method = Method.POST, string apiFunction = "") : IDisposable
    {
        /// <summary>The web request of the latest attempt.</summary>
        public WebRequest? UWRequest;
        public Method method = method;
        public string apiFunction = apiFunction;

        /// <summary>Query parameters of a GET, or form fields of a POST.</summary>
        public Dictionary<string, string> dictionary = [];
        public JsonObject? json;
        public bool getTexture;
        public Texture? texture;

        /// <summary>If true, errors aren't reported.</summary>
        public bool silent;

        /// <summary>
        /// Number of times that the request has been repeated. If it begins at <see cref="MaxRepostCount"/>, the request is never repeated.
        /// </summary>
        public int count;
        public JsonObject? response;
        public Action<JsonObject>? OnSuccess;

        /// <summary>Receives the request itself, whose answer isn't parsed.</summary>
        public Action<Request>? OnSuccessRequest;

        /// <summary>Never called, because errors are reported by <see cref="OnApiError"/>.</summary>
        public Action<string>? OnFail;

        /// <summary>HTTP status of the latest answer; 0 if there was none.</summary>
        public int code;
        public Exception? exception;
        public string error = "";

        /// <summary>If set, a GET uses this full address instead of the API's. It has no effect on requests for textures.</summary>
        public string specialURI = "";

        internal bool IsDisposed { get; private set; }

        /// <summary>Whether nobody has said what to send, not even that the form is empty.</summary>
        internal bool HasNothingToSend => method != Method.GET && json is null && dictionary.Count == 0 && !hasForm;
        bool hasForm;

        public string url => APICallurl + apiFunction + (method == Method.GET ? "?" + Query : "");

        /// <summary>The values aren't escaped. The caller must do that for characters with a special meaning.</summary>
        string Query => string.Join("&", dictionary.Select(p => $"{p.Key}={p.Value}"));

        /// <summary>Sends only these fields. If there are none at all, the game's version and platform are sent.</summary>
        public Request setData(Dictionary<string, string>? data)
        {
            if (data is null)
                return setData(new WebForm());
            dictionary = data;
            hasForm = true;
            return this;
        }

        /// <summary>Adds the game's version and platform to the object, which is sent as PUT.</summary>
        public Request setData(JsonObject? data)
        {
            if (data is null)
                return setData(new WebForm());
            foreach (var (name, value) in Instance.VersionFields())
                data[name] = value;
            json = data;
            return this;
        }

        /// <summary>Adds the game's version and platform to the form.</summary>
        public Request setData(WebForm? data)
        {
            data ??= [];
            foreach (var (name, value) in Instance.VersionFields())
                data[name] = value;
            dictionary = data;
            return this;
        }

        /// <summary>Clears the result, so that the request can be sent again.</summary>
        public void Reset()
        {
            UWRequest = null;
            IsDisposed = false;
            texture = null;
            response = null;
            exception = null;
            count = 0;
            code = 0;
            error = "";
        }

        /// <summary>If the request is still on its way, no further attempt follows.</summary>
        public void Dispose()
        {
            IsDisposed = true;
            UWRequest?.Dispose();
        }
    }
}
