/*
 * Holds a player's pets in a container and answers the client's requests about them through OnPet.
 * What is kept of a pet are its properties: State is 1 for the one that is out, and _petOut is its
 * actor in the room, made anew from State by BringPet. SendOut calls all others back first, so one
 * at most is out; CallBack and OnPetFell set State to 0 again. At home NursePets heals them.
 * Growing and eating take items from the bag one by one, and pets that are set free give some of
 * them back.
 */
namespace Vela.Server;

public partial class Player // its pets: who is out, what they eat, and who leaves
{
    const int PetsId = DataViewRecordNameDefine.VIEWPORT_PET;
    /// <summary>Of a pet: the map on which it travels, 0 for none. Whoever sends it there says so here.</summary>
    internal const string PetJourney = "JourneyMap";
    const int NoRoomForPet = 619101, PetTravels = 619102, PetTooStrong = 619103, PetTired = 619104, PetRests = 19520, PetNameRefused = 619105, PetIsFull = 619106;

    /// <summary>
    /// The actor of the pet that is out; null when none is, or while the player is between scenes
    /// and BringPet has yet to run.
    /// </summary>
    PetActor? _petOut;

    [Schema]
    static void DeclarePets(ServerSchema schema)
    {
        foreach (var name in (string[])["Gift", "Character", "State", "TravelTimes", "CurLife", "HandRest", .. PetAttributes])
            schema.AddProperty(name, OuterDataType.OUTER_TYPE_DWORD);
        foreach (var name in (string[])["DeadTime", "CurExp"])
            schema.AddProperty(name, OuterDataType.OUTER_TYPE_QWORD);
        schema.AddProperty("PetName", OuterDataType.OUTER_TYPE_WIDESTR);
        schema.KeepProperty(PetJourney);
        schema.AddRecord(PetSkills, OuterDataType.OUTER_TYPE_STRING);
        // The place, the item, its level and the kind of the place, in the order of the column
        // constants that the pills use.
        schema.AddRecord(PetPills, OuterDataType.OUTER_TYPE_DWORD, OuterDataType.OUTER_TYPE_STRING, OuterDataType.OUTER_TYPE_DWORD, OuterDataType.OUTER_TYPE_DWORD);
    }

    public Container Pets => GetContainer(PetsId, Constant("PetMaxBag"));

    [Entering]
    void PreparePets()
    {
        foreach (var pet in Pets.Items)
            Strengthen(pet); // the data may have changed
    }

    PetConfigTpl KindOfPet(GameViewObject pet) => World.Tables.Get<PetConfigData>().GetTemplate(int.Parse(pet.Text("Config")))!;

    /// <summary>A new one; none when there is no place for it.</summary>
    public GameViewObject? AddPet(int kind)
    {
        var row = World.Tables.Get<PetConfigData>().GetTemplate(kind, allowNull: true) ?? throw new ArgumentException($"there is no pet {kind}");
        // Slots count from 1 here; anything else means that the container is full.
        if (Pets.FreeSlot is not (> 0 and var slot))
        {
            Notify(NoRoomForPet);
            return null;
        }
        return Pets.Add(slot, pet => BeginPet(pet, row));
    }

    /// <summary>Gives a new one what its kind has.</summary>
    void BeginPet(GameViewObject pet, PetConfigTpl row)
    {
        var characters = row.sCharacterList.Split(',');
        pet.Set("UniqueID", $"{Name}-pet-{World.Milliseconds:x}-{World.NewCast():x}");
        pet.Set("Config", row.GetKey().ToString());
        pet.SetWide("PetName", "");
        pet.Set("Level", 1);
        pet.Set("Gift", RollAptitude(row));
        pet.Set("Character", int.Parse(characters[World.Random.Next(characters.Length)]));
        pet.Set("CurLife", row.Life);
        foreach (var name in (string[])["State", "HandRest", "TravelTimes", PetJourney])
            pet.Set(name, 0);
        foreach (var name in (string[])["DeadTime", "CurExp"])
            pet.Set(name, 0L);
        Record(pet, PetSkills);
        // Each place gets its row now, since PutPillIn fills rows and adds none. The first
        // StrongPills places are of kind 1 and the others of kind 2, which a pill's Color must
        // match.
        for (var place = 1; place <= PetRules.StrongPills + PetRules.OtherPills; place++)
            Record(pet, PetPills).AddRow(place, "", 0, place <= PetRules.StrongPills ? 1 : 2);
        // This needs Level, Gift, Character and the records above, and HP can be filled once MaxHP
        // is reckoned.
        Strengthen(pet);
        pet.Set("HP", pet.Long("MaxHP"));
    }

    [Command("pet ID [LEVEL]")]
    void AddPetByLine(int kind, int level = 1)
    {
        if (AddPet(kind) is not { } pet)
            return;
        // Levels are looked up as bytes, so 255 is the highest. AddPet reckoned the attributes for
        // level 1, hence the second Strengthen and the new HP.
        pet.Set("Level", Math.Clamp(level, 1, byte.MaxValue));
        Strengthen(pet);
        pet.Set("HP", pet.Long("MaxHP"));
    }

    /// <summary>The one that is out has had enough.</summary>
    [Command("petfalls")]
    void LetPetFall() => _petOut?.Die(this);

    /// <summary>
    /// The gain is left out when it is null; a 0, as for a pet that goes to rest, is sent.
    /// </summary>
    void ConfirmPet(S2C_Pet_SubMsg what, GameViewObject pet, object? gain = null) =>
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_PET, gain is null ? [(int)what, Container.SlotOf(pet)] : [(int)what, Container.SlotOf(pet), gain]);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_PET)]
    void OnPet(ValueList args)
    {
        // The first argument says what to do and the second is the slot; what the others mean
        // depends on the first. An empty slot is passed over in silence.
        if (Pets[args.GetInt32(1, 0)] is not { } pet)
            return;
        switch ((C2S_Pet_Sub_Msg)args.GetInt32(0, 0))
        {
            case C2S_Pet_Sub_Msg.C2S_PET_SUBMSG_REQUEST_FIGHT:
                SendOut(pet);
                break;
            case C2S_Pet_Sub_Msg.C2S_PET_SUBMSG_REQUEST_REST when pet.Int("State") == 1:
                CallBack(pet);
                ConfirmPet(S2C_Pet_SubMsg.S2C_PET_SUBMSG_STATE, pet, 0);
                break;
            case C2S_Pet_Sub_Msg.C2S_PET_SUBMSG_CHANGE_NAME:
                RenamePet(pet, args.GetWideStr(2, ""));
                break;
            case C2S_Pet_Sub_Msg.C2S_PET_SUBMSG_SET_FREE:
                SetFree(pet);
                break;
            case C2S_Pet_Sub_Msg.C2S_PET_SUBMSG_LEARN_SKILL:
                LearnTrick(pet, args.GetString(2, ""));
                break;
            case C2S_Pet_Sub_Msg.C2S_PET_SUBMSG_USE_EXP_ITEM:
                Train(pet, args.GetString(2, ""), args.GetInt32(3, 0));
                break;
            case C2S_Pet_Sub_Msg.C2S_PET_SUBMSG_USE_LIFE_ITEM:
                Feed(pet, args.GetString(2, ""), args.GetInt32(3, 0));
                break;
            case C2S_Pet_Sub_Msg.C2S_PET_SUBMSG_REQUEST_BAPTISE:
                ChangeAptitude(pet);
                break;
            case C2S_Pet_Sub_Msg.C2S_PET_SUBMSG_REQUEST_ALCHEMIC_INLAY:
                PutPillIn(pet, args.GetInt32(2, 0), args.GetString(3, ""));
                break;
            case C2S_Pet_Sub_Msg.C2S_PET_SUBMSG_REQUEST_ALCHEMIC_UPGRADE:
                RaisePill(pet, args.GetInt32(2, 0));
                break;
            case C2S_Pet_Sub_Msg.C2S_PET_SUBMSG_REQUEST_ALCHEMIC_DESERT:
                TakePillOut(pet, args.GetInt32(2, 0));
                break;
        }
    }

    // In the world

    [Deed]
    void KeepPet(Renaming renaming) => _petOut?.Renew();

    internal void SendOut(GameViewObject pet)
    {
        const int onItsWay = 1; // seconds: the player's clock may be ahead by that
        // Seconds of rest that remain after a fall. With a DieTime of 60 a pet that fell 45
        // seconds ago has 15 left and is refused; after 59 seconds 1 is left, which onItsWay lets
        // pass.
        var rest = World.IsOver(pet.Long("DeadTime") / 1000, Constant("DieTime")) ? 0 : Constant("DieTime") - PetRules.SecondsBetween(pet.Long("DeadTime"), World.Milliseconds);
        if (pet.Int("State") == 1)
            return;
        if (pet.Int(PetJourney) != 0)
            Refuse(PetTravels);
        else if (PetRules.IsTooStrong(pet.Int("Level"), Level, Constant("RankDifference")))
            Refuse(PetTooStrong, Constant("RankDifference"));
        else if (pet.Int("CurLife") <= 0)
            Refuse(PetTired);
        else if (rest > onItsWay)
            Notify(PetRests, rest);
        else
        {
            // The others go home before State is set here, and State is set before BringPet, which
            // brings the first pet whose State is 1.
            foreach (var other in Pets.Items.Where(other => other != pet).ToArray())
                CallBack(other);
            if (pet.Long("HP") == 0) // its rest is just over
                pet.Set("HP", pet.Long("MaxHP"));
            pet.Set("HandRest", 0);
            pet.Set("State", 1);
            BringPet();
            ConfirmPet(S2C_Pet_SubMsg.S2C_PET_SUBMSG_STATE, pet, 1);
        }

        // Its client would ask for a fallen one again and again.
        void Refuse(int notice, params Args arguments)
        {
            // A pet that merely rests is not refused through here, so its HandRest stays as
            // OnPetFell left it.
            pet.Set("HandRest", 1);
            Notify(notice, arguments);
        }
    }

    /// <summary>The one that is out comes along into each scene.</summary>
    [Ready]
    void BringPet()
    {
        // The old actor goes first, or the pet would stand there twice when this runs again in the
        // same scene.
        if (_petOut?.Room is { } room)
            room.Leave(_petOut);
        _petOut = null;
        if (Pets.Items.FirstOrDefault(static pet => pet.Int("State") == 1) is not { } pet)
            return;
        _petOut = new PetActor(this, pet, KindOfPet(pet));
        _petOut.Appear(Room!, Room!.Beside(this, distance: 2));
    }

    /// <summary>At home they heal by time; one that has fallen is whole when its rest is over.</summary>
    [EachSecond]
    void NursePets()
    {
        foreach (var pet in Pets.Items)
            if (pet.Int("State") == 0 && pet.Long("HP") is var health && pet.Long("MaxHP") is var most && health < most)
                if (health > 0)
                    pet.Set("HP", Math.Min(most, health + 1 + (long)(most / PetActor.SecondsToLickWounds)));
                else if (World.IsOver(pet.Long("DeadTime") / 1000, Constant("DieTime")))
                    pet.Set("HP", most);
    }

    /// <summary>At its master's word.</summary>
    void CallBack(GameViewObject pet)
    {
        pet.Set("HandRest", 1);
        pet.Set("State", 0);
        // A pet that is not in the room just gets its two properties. Nothing is sent from here;
        // callers confirm it where the client needs to know.
        if (_petOut?.Pet != pet)
            return;
        _petOut.Room?.Leave(_petOut);
        _petOut = null;
    }

    /// <summary>It rests for a while, and is a little weaker each time.</summary>
    internal void OnPetFell(PetActor fallen)
    {
        const int lifeLost = 5;
        var pet = fallen.Pet;
        // By now another actor may be out, and that one must stay.
        if (_petOut == fallen)
            _petOut = null;
        // It stops at 0: with 3 left it falls to 0, not -2. SendOut refuses a pet at 0 until Feed
        // has raised it.
        pet.Set("CurLife", Math.Max(0, pet.Int("CurLife") - lifeLost));
        pet.Set("HandRest", pet.Int("CurLife") > 0 ? 0 : 1); // it needs food first
        pet.Set("DeadTime", World.Milliseconds);
        pet.Set("State", 0);
    }

    /// <param name="share">Of all the health that it can have.</param>
    internal void Heal(float share)
    {
        if (IsDead || HP == MaxHP)
            return;
        // Just what is missing, so that HP stays within MaxHP and the number shown is true: at 950
        // of 1000 a share of .2 heals 50, not 200.
        var more = Math.Min(MaxHP - HP, (long)(MaxHP * share));
        Object.Set("HP", HP + more);
        ShowHealth(more);
    }

    // At home

    void RenamePet(GameViewObject pet, string name)
    {
        if (!Names.IsAllowed(name))
        {
            Notify(PetNameRefused);
            return;
        }
        pet.SetWide("PetName", name);
        _petOut?.Renew();
        ConfirmPet(S2C_Pet_SubMsg.S2C_PET_SUBMSG_CHANGE_NAME, pet);
    }

    /// <summary>It leaves some of what it ate, and of its pills.</summary>
    void SetFree(GameViewObject pet)
    {
        if (pet.Int(PetJourney) != 0)
        {
            Notify(PetTravels);
            return;
        }
        if (pet.Int("State") == 1)
            CallBack(pet);
        // Experience and pills are reckoned while the pet is still there. A share of .5, a
        // TotalExp of 1000 and a CurExp of 200 give 600.
        var experience = (long)(Share("ExpCallBack") * (World.Tables.Get<PetUpgradeData>().GetTemplate((byte)pet.Int("Level"))!.TotalExp + pet.Long("CurExp")));
        var pills = PillsOf(pet).Select(pill => (pill.Item, Count: (int)(Share("PillCallBack") * InPill(pill.Level)))).ToArray();
        Pets.Remove(pet);
        // Strengthen does not run for a pet that leaves, so the strongest is counted here.
        CountStrongestPet(Pets.Items);
        ConfirmPet(S2C_Pet_SubMsg.S2C_PET_SUBMSG_SET_FREE, pet);
        if (experience >= Constant("LeastExp"))
            foreach (var food in World.Tables.Get<PetFoodData>().QueryAll(static food => food.Exp > 0).OrderByDescending(static food => food.Exp))
            {
                // The largest food first: 600 becomes two of 250 and one of 100. What is less than
                // the smallest food is lost.
                Give(food.ID, (int)(experience / food.Exp));
                experience %= food.Exp;
            }
        foreach (var (item, count) in pills)
            Give(item, count);
    }

    float Share(string constant) => UtilTools.FloatParse(ConstantText(constant));

    /// <summary>It learns with each mouthful until its master could teach it no more.</summary>
    void Train(GameViewObject pet, string item, int count)
    {
        var (levels, gained) = (World.Tables.Get<PetUpgradeData>(), 0L);
        // Take comes last, so an item is spent when it is food, some are still asked for and the
        // pet may grow. It ends quietly when the bag is empty.
        while (count-- > 0 && FoodOf(item)?.Exp is > 0 and var experience && MayGrow() && Take(item, 1))
        {
            gained += experience;
            pet.Set("CurExp", pet.Long("CurExp") + experience);
            // One mouthful can bring several levels, and the rest is carried on: with 180, and
            // needs of 50 and 70, two levels are gained and 60 remain. At its top level the pet
            // keeps what is left over.
            while (MayGrow() && levels.GetTemplate((byte)pet.Int("Level"))!.UpgradeExp is var need && pet.Long("CurExp") >= need)
            {
                pet.Set("CurExp", pet.Long("CurExp") - need);
                pet.Add("Level", 1);
            }
        }
        // Also when the item is no food for this, or there is none in the bag.
        if (gained == 0)
        {
            Notify(PetIsFull);
            return;
        }
        Strengthen(pet);
        ConfirmPet(S2C_Pet_SubMsg.S2C_PET_SUBMSG_ADD_EXP, pet, gained);

        // With a master of level 30 and a RankDifference of 5 it grows up to 35, as long as the
        // table has the next level.
        bool MayGrow() => pet.Int("Level") < Level + Constant("RankDifference") && levels.HasTemplate((byte)(pet.Int("Level") + 1));
    }

    void Feed(GameViewObject pet, string item, int count)
    {
        var (most, before) = (KindOfPet(pet).Life, pet.Int("CurLife"));
        // What goes beyond the most is lost: at 95 of 100 a food of 20 gives 5, and 5 is what the
        // client hears. No attribute depends on CurLife, so Strengthen is not needed.
        while (count-- > 0 && FoodOf(item)?.Life is > 0 and var life && pet.Int("CurLife") < most && Take(item, 1))
            pet.Set("CurLife", Math.Min(most, pet.Int("CurLife") + life));
        if (pet.Int("CurLife") > before)
            ConfirmPet(S2C_Pet_SubMsg.S2C_PET_SUBMSG_ADD_LIFE, pet, pet.Int("CurLife") - before);
        else
            Notify(PetIsFull);
    }

    PetFoodTpl? FoodOf(string item) => World.Tables.Get<PetFoodData>().GetTemplate(item, allowNull: true);
}
