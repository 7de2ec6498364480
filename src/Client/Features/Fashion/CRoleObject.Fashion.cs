namespace Vela.Client;

public partial class CRoleObject // its looks
{
    /// <summary>The properties that say what it wears.</summary>
    static readonly Dictionary<FashionType, string> LookProps = new()
    {
        [FashionType.FASHION_TYPE_WEAPON] = "Weapon", [FashionType.FASHION_TYPE_CLOTH] = "Cloth", [FashionType.FASHION_TYPE_HAIR] = "Hair",
        [FashionType.FASHION_TYPE_WING] = "Wing", [FashionType.FASHION_TYPE_MOUNT] = "SelectRide",
    };

    [RoleTable(DataViewRecordNameDefine.FashionUnLockRecord)]
    public FashionUnLockRecordData fashionUnLockRecordData { get; } = new();

    /// <summary>It wears something else: the part, and the look or 0.</summary>
    public Signal<(FashionType Type, int Look)> LookChanges { get; } = new();

    partial void InitFashion()
    {
        fashionUnLockRecordData.addCallback.AppendCalls(OnAddFashionAction);
        foreach (var (type, prop) in LookProps)
            this.NewsOf(prop).Follow(() => LookChanges.Raise((type, WornLook(type)))); // ends with the object
    }

    partial void UnInitFashion()
    {
        fashionUnLockRecordData.addCallback.RemoveCalls(OnAddFashionAction);
        LookChanges.Clear();
    }

    static void OnAddFashionAction(Args? args)
    {
        if (args is [FashionUnLockRecordItem { type: (int)FashionType.FASHION_TYPE_MOUNT or (int)FashionType.FASHION_TYPE_WING } row, ..])
            SoundControl.PlaySpecAudio(SoundControl.SoundKind.GotFashion, [(FashionType)row.type]);
    }

    public bool IsFashionUnlock(int fashionId) => fashionUnLockRecordData.CheckFashionActive(fashionId);
    public bool IsFashionUnlockFoever(int fashionId) => fashionUnLockRecordData.GetItem(fashionId) is { validTime: 0 };

    /// <summary>Seconds left; -1 for a look that it doesn't have. Of one for ever it means nothing.</summary>
    public int GetFashionValidTime(int fashionId) =>
        fashionUnLockRecordData.GetItem(fashionId) is { } row ? (int)((row.unlockTime + row.validTime - UtilTools.ServerNowTicks()) / 1000) : -1;

    /// <summary>The look of a part as the server says. Clothes with stars count as the look that they come from, and gear as the plain look.</summary>
    public int WornLook(FashionType type)
    {
        var worn = LookProps.TryGetValue(type, out var prop) ? ReadInt(prop) : 0;
        if (type == FashionType.FASHION_TYPE_CLOTH && TemplateManager.GetTemplateData<StarApperanceData>()?.GetTemplate(worn, allowNull: true) is { } star)
            return star.SrcFashion;
        return worn == 0 || FashionData.GetTpl(worn) is not null ? worn
            : FashionData.GetSkinsByType((int)type).Find(static look => look.IsPlain)?.ID ?? worn;
    }

    public bool IsFashionEquip(int fashionId, FashionType type) => WornLook(type) == fashionId;

    /// <summary>What the figure wears at this moment.</summary>
    public ushort GetEquipId(FashionType type) => type switch
    {
        FashionType.FASHION_TYPE_WEAPON => weaponId,
        FashionType.FASHION_TYPE_CLOTH => bodyId,
        FashionType.FASHION_TYPE_HAIR => hairId,
        FashionType.FASHION_TYPE_WING => wingId,
        FashionType.FASHION_TYPE_MOUNT => (ushort)selectRideId,
        FashionType.FASHION_TYPE_SERVANT => (ushort)servantAvatar,
        _ => 0,
    };

    /// <summary>Whether the player's role may wear what is made for these.</summary>
    public static bool CheckFashionIsSuit(int sex, int job) => ObjectManager.mRole is { } role && FashionIsSuit(sex, role.sex) && FashionIsSuit(job, role.job);

    /// <summary>Each digit of the limit admits one, read from the fifth place down to the last that isn't 0. So 0 admits nobody.</summary>
    public static bool FashionIsSuit(int limit, int org)
    {
        for (var place = 10_000; limit != 0; place /= 10)
        {
            if (org == limit / place)
                return true;
            limit %= place;
        }
        return false;
    }

    /// <summary>Whether to put on a look that has just come with a step of growth: never in place of one that the player chose.</summary>
    public bool AutoEquipAfterUnlock(short newSkin, FashionType type) => MayReplace((short)GetEquipId(type), newSkin);

    /// <inheritdoc cref="AutoEquipAfterUnlock"/>
    public static bool MayReplace(short worn, short newSkin) =>
        FashionData.GetTpl(newSkin) is not { GetWay: (byte)FashionTpl.EGetWay.Output } || FashionData.GetTpl(worn) is null or { GetWay: (byte)FashionTpl.EGetWay.Output };

    public static Color GetFashionColor(int color) =>
        Local("FashionPanel_Color" + color) is { Length: >= 6 } text && Color.TryParse("#" + text[..6], out var parsed) ? parsed : Color.White;

    // Looks themselves add nothing to the attributes: their level does.

    public static void GetFashionAddPackage(int id, ref BasePropTpl basePropPack, bool bEmpty)
    {
        if (FashionData.GetTpl(id) is not null)
            basePropPack = new();
    }

    /// <summary>Whether it has any look.</summary>
    public bool GetFashionTotalAddPackage(ref BasePropTpl basePropPack)
    {
        foreach (var _ in fashionUnLockRecordData.GetData())
            basePropPack = basePropPack.CombinePack(new())!;
        return fashionUnLockRecordData.GetData().Count > 0;
    }
}
