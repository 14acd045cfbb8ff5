using System.Numerics;

namespace Streethaul.Ui;

/// <summary>Pieces of paper that fly up from both lower corners of the element, and fall down slowly.</summary>
public sealed class Confetti : SceneComponent
{
    const float Gravity = 900, Drag = 1.1f, Lifetime = 5;

    struct Piece
    {
        public RectTransform Rect;
        public Vector2 Speed;
        public float Spin;
    }

    public int count = 90;
    public Color[] colors = [Color.White];

    Piece[] pieces = [];
    float age = Lifetime;

    public void Play()
    {
        if (pieces.Length == 0)
            pieces = [.. Enumerable.Range(0, count).Select(NewPiece)];
        age = 0;
        for (var i = 0; i < pieces.Length; i++)
            Throw(ref pieces[i], fromLeft: i % 2 == 0);
    }

    Piece NewPiece(int index)
    {
        var o = Object.Scene.Create("Bit", Object);
        var rect = o.Add<RectTransform>();
        rect.Place(Anchor.BottomLeft, 0, 0, 9 + index % 3 * 3, 14);
        rect.Pivot = Anchor.Middle;
        o.Add<Image>(i =>
        {
            i.Color = colors[index % colors.Length];
            i.CatchesPointer = false;
        });
        return new Piece { Rect = rect };
    }

    void Throw(ref Piece piece, bool fromLeft)
    {
        var width = Get<RectTransform>()!.Size.X;
        var speed = new Vector2(150 + 650 * Random.Shared.NextSingle(), 700 + 650 * Random.Shared.NextSingle());
        piece.Speed = fromLeft ? speed : speed with { X = -speed.X };
        piece.Spin = 500 * (Random.Shared.NextSingle() - 0.5f);
        piece.Rect.AnchoredPosition = new Vector2(fromLeft ? 0 : width, 0);
        piece.Rect.Object.SetActive(true);
    }

    protected override void EachFrame()
    {
        if (age >= Lifetime)
            return;
        var seconds = Host.Time.UnscaledDelta;
        age += seconds;
        foreach (ref var piece in pieces.AsSpan())
        {
            piece.Speed = (piece.Speed - new Vector2(0, Gravity * seconds)) * MathF.Exp(-Drag * seconds);
            piece.Rect.AnchoredPosition += piece.Speed * seconds;
            piece.Rect.Rotation += piece.Spin * seconds;
            piece.Rect.Scale = new Vector2(1, MathF.Cos(age * 6 + piece.Spin));
            if (age >= Lifetime)
                piece.Rect.Object.SetActive(false);
        }
    }
}
