using System.Text.Json;
using System.Text.Json.Nodes;

namespace Streethaul.Tiles;

/// <summary>One field of a posted form.</summary>
public sealed class PostAPIArgument
{
    public string key = "", value = "";
}

/// <summary>Base of the records into which a JSON answer is converted.</summary>
public abstract class DataTransferObject;

/// <summary>Base of the objects through which the game reads the record of an answer.</summary>
public abstract class DataAccessObject<T> where T : DataTransferObject, new()
{
    static readonly JsonSerializerOptions WithFields = new(JsonSerializerDefaults.Web) { IncludeFields = true };

    public T DataTransferObject;

    protected DataAccessObject() : this(new T()) { }
    protected DataAccessObject(T record) => DataTransferObject = record;
    protected DataAccessObject(JsonNode answer) : this(answer.Deserialize<T>(WithFields) ?? new T()) { }
}

/// <summary>
/// Posts a fixed form and keeps the answer. Subscribers get the answer when it arrives, or at once if it is there already.
/// </summary>
public abstract class PostAPICall<TDao, TDto> : BaseAPICall where TDao : DataAccessObject<TDto> where TDto : DataTransferObject, new()
{
    /// <summary>If true, the answer is read from the file at <see cref="exampleJSONDataPath"/>, and the server isn't asked.</summary>
    public bool loadExampleJson;

    /// <summary>Path relative to the game's folder "files".</summary>
    public string exampleJSONDataPath = "";
    public PostAPIArgument[] PostAPIArguments = [];

    sealed class Answer
    {
        public TDto? Dto;
        public TDao? Dao;
        public Action<TDao>? Received;
    }

    static Answer Latest => Host.Current?.ServiceOrNew<Answer>() ?? new();

    protected static event Action<TDao>? OnDataTransferObjectReceived
    {
        add => Latest.Received += value;
        remove => Latest.Received -= value;
    }

    protected static TDto? dto { get => Latest.Dto; set => Latest.Dto = value; }
    protected static TDao? dao { get => Latest.Dao; set => Latest.Dao = value; }

    /// <summary>Passes the answer to all subscribers. Derived classes call this after they have stored the answer.</summary>
    protected static void Announce(TDao answer) => Latest.Received?.Invoke(answer);

    public static void Subscribe(Action<TDao>? callback)
    {
        if (callback is null)
            return;
        if (dao is { } held)
            callback(held);
        OnDataTransferObjectReceived += callback;
    }

    public static void Unsubscribe(Action<TDao>? callback) => OnDataTransferObjectReceived -= callback;

    protected override void Wake() => Prepare();

    protected abstract void Prepare();

    public override void FireAPICall()
    {
        if (loadExampleJson)
            OnSuccess(ReadExample());
        else
            FireAPICall(PostAPIArguments.ToDictionary(a => a.key, a => a.value));
    }

    JsonObject ReadExample() =>
        JsonNode.Parse(File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "files", exampleJSONDataPath))) as JsonObject
        ?? throw new JsonException($"{exampleJSONDataPath} holds no JSON object.");
}
