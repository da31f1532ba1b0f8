namespace Client.World;

/// <summary>The enter, leave and hot radii of each marker type. Within the hot radius a marker is tested in every pass.</summary>
sealed class AoiRadii
{
    public const int TypeCount = 15;
    // The two factors apply to squared radii.
    const float mDefaultEnterRadis = 20, mDefaultLeaveRadis = 24, mHotFactor = 2.5f, mMoveFactor = 0.25f;

    /// <summary>Squared radii.</summary>
    public readonly record struct Limits(float Enter2, float Leave2)
    {
        public float Hot2 => Enter2 * mHotFactor;
    }

    static readonly Limits defaults = new(mDefaultEnterRadis * mDefaultEnterRadis, mDefaultLeaveRadis * mDefaultLeaveRadis);

    /// <summary>Types without a name begin at 0: their markers never enter.</summary>
    readonly Limits[] byType = new Limits[TypeCount];
    float mMinEnterRadis = mDefaultEnterRadis;

    public AoiRadii()
    {
        byType.AsSpan((int)AoiType.MainRole..((int)AoiType.UVScrollGrass + 1)).Fill(defaults);
        Reach = FindReach();
    }

    public Limits this[int type] => (uint)type < TypeCount ? byType[type] : defaults;

    /// <summary>The squared distance beyond which an entity counts as moved. It only ever shrinks.</summary>
    public float mMoveRadis2 => mMinEnterRadis * mMinEnterRadis * mMoveFactor;

    /// <summary>No marker of any type is paired with a watcher that is farther away.</summary>
    public float Reach { get; private set; }

    public void Set(int type, float enter, float leave)
    {
        byType[type] = new(enter * enter, leave * leave);
        mMinEnterRadis = Math.Min(mMinEnterRadis, enter);
        Reach = FindReach();
    }

    float FindReach()
    {
        const float RoundingMargin = 1.001f;
        return MathF.Sqrt(byType.Append(defaults).Max(static limits => limits.Hot2)) * RoundingMargin;
    }
}
