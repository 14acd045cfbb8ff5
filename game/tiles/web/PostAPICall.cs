using System.Text.Json;
using System.Text.Json.Nodes;

namespace Streethaul.Tiles;

/// <summary>One form field.</summary>
public sealed class PostAPIArgument
{
    public string key = "", value = "";
}

/// <summary>Base of the records into which an answer is converted.</summary>
public abstract class DataTransferObject;

/// <summary>Base of what hands an answer's record to the game.</summary>
public abstract class DataAccessObject<T> where T : DataTransferObject, new()
{
    static readonly JsonSerializerOptions WithFields = new(JsonSerializerDefaults.Web) { IncludeFields = true };

    public T DataTransferObject;

    protected DataAccessObject() : this(new T()) { }
    protected DataAccessObject(T record) => DataTransferObject = record;
    protected DataAccessObject(JsonNode answer) : this(answer.Deserialize<T>(WithFields) ?? new T()) { }
}

/// <summary>Posts a fixed form and keeps the answer for everybody who subscribes, also for those who come later.</summary>
public abstract class PostAPICall<TDao, TDto> : BaseAPICall where TDao : DataAccessObject<TDto> where TDto : DataTransferObject, new()
{
    /// <summary>Answer with the text at <see cref="exampleJSONDataPath"/> instead of asking the server.</summary>
    public bool loadExampleJson;

    /// <summary>Below the game's own files.</summary>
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

    /// <summary>Tells the answer to all subscribers; for derived classes once they have stored it.</summary>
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
