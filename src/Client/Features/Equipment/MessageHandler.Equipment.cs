namespace Vela.Client;

public static partial class MessageHandler // what is done with equipment
{
    public static readonly UserDelegate equipStrenDelegate = new(), equipForgeDelegate = new();

    /// <summary>Puts on a piece of the bag. Gems stay in their position.</summary>
    /// <param name="lockPos">Its position; -1 for where it fits best.</param>
    public static void OnLogicDressEquip(PackDataViewBaseItem item, int lockPos)
    {
        const int levelTooLow = 101013, rebirthTooLow = 101015;
        if (item.itemInfo is not EquipItemInfo info || ObjectManager.mRole is not { } role)
            return;
        if (role.mLevel < info.iLimitLevel)
        {
            SystemText.ShowNoneSystemText(levelTooLow, null);
            return;
        }
        if (role.RebirthLevel < info.RebirthLevel)
        {
            SystemText.ShowNoneSystemText(rebirthTooLow, null);
            return;
        }
        var position = lockPos == -1 ? UtilsItem.GetDressEquipPosition(info.strEquipType) : lockPos;
        var held = role.GetItemByUID(item.uniqueId) ?? item; // the bag may have been tidied meanwhile
        OnLogicMoveItem(Bag, held.index, DataViewRecordNameDefine.RoleEquipDataViewId, position);
    }

    // Gems

    /// <param name="itemIndex">The slot of the gem in the bag.</param>
    /// <param name="equipIndex">The position, and <paramref name="emptypos"/> the place there from 1.</param>
    public static void OnLogicGemMount(int itemIndex, int equipIndex, int emptypos) =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_JEWEL, [(int)C2S_JEWEL_SubMsg.C2S_JEWEL_SUBMSG_INLAY, itemIndex, equipIndex, emptypos]);

    /// <summary>Takes a gem out, if there is one and the role can pay for it.</summary>
    public static void OnLogicExtireGem(JewelItemInfo? jiInfo, int selectIndex, int gemIndex)
    {
        if (jiInfo is not null && ObjectManager.mRole?.moneyData.MCopper >= jiInfo.iExtirpateCost)
            GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_JEWEL, [(int)C2S_JEWEL_SubMsg.C2S_JEWEL_SUBMSG_DISMANTLE, selectIndex, gemIndex]);
    }

    /// <summary>Makes a set gem the next better one.</summary>
    public static void OnLogicUpGemMount(int equipIndex, int jewelIndex) =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_JEWEL, [(int)C2S_JEWEL_SubMsg.C2S_JEWEL_SUBMSG_UPGRADE, equipIndex, jewelIndex]);

    // Strengthening

    /// <param name="type">0 for one step, 1 for as many as the server makes of it.</param>
    /// <param name="selectIdx">The position.</param>
    public static void OnLogicStrenEquip(int type, int selectIdx) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_STRENGTHEN, [type, selectIdx]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_STRENTHEN)]
    static void OnEquipStrenCallBack(int id, ValueList args, object? context) => equipStrenDelegate.ExecuteCalls([args.GetInt32(0, 0)]);

    // Smelting and forging

    /// <summary>Smelts pieces down.</summary>
    /// <param name="vatLis">Their unique ids. The caller gives it back.</param>
    public static void OnLogicForge(ValueList vatLis) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_SMELT, [1, vatLis]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_SMELT)]
    static void OnEquipForgeCallBack(int id, ValueList args, object? context) => equipForgeDelegate.ExecuteCalls([args.GetInt32(0, 0)]);

    /// <summary>Makes a new piece out of others.</summary>
    /// <param name="id">The row of <see cref="EquipForgingData"/>.</param>
    /// <param name="costEquipPos">The position of a worn piece that goes in first; 0 for none.</param>
    /// <param name="costList">Unique ids of the others.</param>
    public static void OnLogicForging(int id, int outputId, int costEquipPos, IReadOnlyCollection<string> costList) =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_FORGING, [id, outputId.ToString(), costEquipPos, costList.Count, .. costList]);

    /// <summary>The message that it has worked.</summary>
    internal const int Forged = 120005;

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_FORGING)]
    static void OnCastMessageCallback(int id, ValueList args, object? context)
    {
        if (args.GetInt32(0, 0) == (int)S2C_FORGING_SUBMSG.S2C_FORGING_SUBMSG_SUCCESS)
            SystemText.ShowNoneSystemText(Forged, null);
    }

    // Refining

    /// <param name="type">How it is paid.</param>
    public static void OnLogicRefine(int type, int pos) => SendRefine(C2S_Baptise_SubMsg.C2S_BAPTISE_SUBMSG_EXCUTE, type, pos);
    public static void OnLogicRefineSetLock(int pos, int propIndex, int lockState) => SendRefine(C2S_Baptise_SubMsg.C2S_BAPTISE_SUBMSG_SET_LOCK_STATE, pos, propIndex, lockState);
    public static void OnLogicRefineUnLockSlot(int pos, int propIndex) => SendRefine(C2S_Baptise_SubMsg.C2S_BAPTISE_SUBMSG_OPEN_PROP, pos, propIndex);

    static void SendRefine(C2S_Baptise_SubMsg what, params Args args) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_BAPTISE, [(int)what, .. args]);

    // Elves

    /// <param name="upType">1 for the low part, 2 for the high one.</param>
    public static void OnLogicLevelUpMind(int pos, int upType) =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_EQUIP_ELF, [(int)C2S_EQUIP_ELF_SUB_MSG.C2S_EQUIP_ELF_LEVEL_UP, pos, upType]);

    // God weapons

    public static bool OnLogicWeaponForge(int id, int itemID) => SendWeapon(C2SGodWeaponMsg.C2S_GOD_WEAPON_FORGE, id, itemID.ToString());
    /// <param name="count">How many of the material may be used up.</param>
    public static bool OnLogicWeaponOneKeyForge(int id, int itemID, int count) => SendWeapon(C2SGodWeaponMsg.C2S_GOD_WEAPON_ONE_KEY_FORGE, id, itemID.ToString(), count);
    public static bool OnLogicStopWeaponOneKeyForge(int id) => SendWeapon(C2SGodWeaponMsg.C2S_GOD_WEAPON_STOP_ONE_KEY, id);

    static bool SendWeapon(C2SGodWeaponMsg what, params Args args) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GOD_WEAPON, [(int)what, .. args]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_GOD_WEAPON)]
    static void OnMsgGodWeapon(int id, ValueList args, object? context)
    {
        if ((S2CGodWeaponMsg)args.GetInt32(0, 0) is var what and (S2CGodWeaponMsg.S2C_GOD_WEAPON_BEGIN_ONE_KEY or S2CGodWeaponMsg.S2C_GOD_WEAPON_STOP_ONE_KEY))
            ObjectManager.mRole?.OnGodWeaponForgeStateChange(what == S2CGodWeaponMsg.S2C_GOD_WEAPON_BEGIN_ONE_KEY);
    }
}
