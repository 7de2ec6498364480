/*
 * Copies the server's properties into fields and lets the figure react to them, through one table
 * of names and handlers. RegistPropsChange runs the whole table once, in its order, and then sets
 * _isKnown. After that OnPropChangeCallBack runs just the handler whose name has changed. A
 * handler must therefore work both for the first value and for a later one.
 */
namespace Vela.Client;

public partial class CNpcObject // properties that only the server's own figures have
{
    static readonly (string Name, Action<CNpcObject> Handle)[] NpcPropHandlers =
    [
        ("Script", static o => o.OnPropScriptChange()),
        ("Master", static o => o.OnPropMasterChange()),
        ("OwnSkills", static o => o.Read("OwnSkills", ref o.mstrSkillName)),
        ("BornState", static o => o.Read("BornState", ref o.miBornState)),
        ("MasterName", static o => o.OnPropMasterNameChange()),
        ("MapGridID", static o => o.Read("MapGridID", ref o.miMapGridID)),
        ("ConvoyPlayer", static o => mPlayerHeadPanel.Alive()?.RefreshName(o.mstrIdent)),
        ("IsTalk", static o => o.OnPropIsTalkChange()),
        ("DropAwardPlayer", static o => o.OnPropDropAwardPlayerChange()),
        ("ServantAvatar", static o => o.OnPropServantAvatarChange()),
        ("RankValue", static o => o.OnPropWorshipRankChange()),
    ];

    public string mstrScript = "", mstrMaster = "", masterName = "", mstrSkillName = "";
    public int miBornState, miMapGridID;

    protected override void RegistPropsChange()
    {
        base.RegistPropsChange();
        foreach (var prop in NpcPropHandlers)
            prop.Handle(this);
        // Set after the loop, so a MasterName read in the first pass makes no offers, while a
        // later change does.
        _isKnown = true;
    }

    protected override void OnPropChangeCallBack(string name)
    {
        base.OnPropChangeCallBack(name);
        foreach (var prop in NpcPropHandlers)
            if (prop.Name == name)
                prop.Handle(this);
    }

    void OnPropScriptChange()
    {
        Read("Script", ref mstrScript);
        // The body of a ConvoyNpc keeps whatever isPartner it had; others are set or cleared by
        // script.
        if (mDynamicUnit is { } body && mstrScript != "ConvoyNpc")
            body.isPartner = mstrScript == "ServantNpc";
        if (mstrScript == "ServantNpc")
            TellIfTarget();
        else if (mstrScript == "ConvoyNpc")
            ObjectManager.AddOrRemoveObjForAttack(this, false);
        mPlayerHeadPanel.Alive()?.RefreshName(mstrIdent);
        mPlayerHeadPanel.Alive()?.RefreshSlider(mstrIdent);
    }

    void OnPropMasterChange()
    {
        var master = ObjectID.zero;
        // When the query fails, mstrMaster keeps its former value.
        if (mDataObject?.QueryPropObject("Master", ref master) == true)
            mstrMaster = master.ToString();
        if (mDynamicUnit is { } body && bIsPetAndOfRole(this))
            body.isMainPartner = true;
    }

    void OnPropMasterNameChange()
    {
        // Rows with other scripts leave masterName untouched.
        if (mNpcInfo?.sScript is not ("ServantNpc" or "PetBabyNpc" or "BullNpc"))
            return;
        masterName = ReadWide("MasterName");
        RefreshPlateName();
        if (_isKnown)
        {
            OfferToMaster(mNpcInfo);
            OfferToHerdsman();
        }
        if (!bObjIsPet(this))
            return;
        // The pet may have changed hands, which decides whose lines it speaks, so its talk is
        // started again.
        TellIfTarget();
        CheckServantTalk();
    }
}
