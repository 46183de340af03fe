#pragma once
#include "engine/data/Fields.h"

// The rows of the older tables. Names of classes and fields are those of the tables, letter by letter.

// A room of the home.
struct TableRoom {
    int id = 0;
    int mapId = 0;
    int RoomRes_id = 0;  // of its view, pictures and animations
    std::string Room_Name;
    List<int> Level_Star;
    int UnlockNodeCount = 0;
    int SumNodeCount = 0;
    int Start_Node = 0;
    int Sound_Id = 0;
    std::string icon;
    bool NeedClean = false;
    bool IsActivityRoom = false;
    bool IsChallengeCupRoom = false;
    List<int> PosOffset;     // of the cleaning button on the screen
    std::string UnlockCost;  // of the cleaning
    int Item_Exp = 0;
    std::string RoomDesign;
    bool IsExhibitionRoom = false;
    int DataTransferTarget = 0;  // the room whose saved decoration this one takes over; -1: none
    FIELDS(TableRoom, id, mapId, RoomRes_id, Room_Name, Level_Star, UnlockNodeCount, SumNodeCount, Start_Node, Sound_Id,
           icon, NeedClean, IsActivityRoom, IsChallengeCupRoom, PosOffset, UnlockCost, Item_Exp, RoomDesign,
           IsExhibitionRoom, DataTransferTarget)
};

// A place of a room that holds one of several pieces of furniture.
struct TableRoom_Node {
    int id = 0;
    List<int> Node_Next;  // suggested after this one
    std::string Node_Name;
    int Nod_Room_ID = 0;
    std::string beizhu_guadianming;
    std::string Chinese_name;
    std::string beizhu_cloud;
    int Nod_Type_ItemType = 0;
    std::string Unlock_Cost;
    std::string PostCard_Cost;  // in a post-card room
    int changeType = 0;
    int is_Specail = 0;
    bool UseSpecialIcon = false;
    std::string bi;
    std::string art_name;
    std::string hideOnSelect;  // parts that go on and off like a light
    std::string showAlongWithNodeItem;
    std::string partShowByOtherNode;
    std::string partHideByOtherNode;
    std::string animateOther;
    std::string addition_nodes;  // bought together with this one
    bool Node_Count = false;     // not counted among the owned nodes of its room
    List<int> Node_Hide;         // hidden once this one stands
    bool isExhibitionItem = false;
    bool isExhibitionCup = false;
    std::string defaultRoomItem;
    FIELDS(TableRoom_Node, id, Node_Next, Node_Name, Nod_Room_ID, beizhu_guadianming, Chinese_name, beizhu_cloud,
           Nod_Type_ItemType, Unlock_Cost, PostCard_Cost, changeType, is_Specail, UseSpecialIcon, bi, art_name,
           hideOnSelect, showAlongWithNodeItem, partShowByOtherNode, partHideByOtherNode, animateOther, addition_nodes,
           Node_Count, Node_Hide, isExhibitionItem, isExhibitionCup, defaultRoomItem)
};

// A piece of furniture for a node, in one of its styles.
struct TableRoom_Item {
    int id = 0;
    std::string itemId;  // the node's id, "_" and the number of the style
    int SortOrder = 0;
    int RoomRes_id = 0;
    bool Watch_Vedio = false;
    std::string Item_Price;
    int Item_Exp = 0;
    int Item_CD = 0;
    int Unlock_lv = 0;
    std::string beijzhu5;
    std::string beijzhu6;  // the sprite of its icon
    bool isShow = false;
    int unlockType = 0;  // 2: by owning the item unlockItemID
    std::string unlockDesc;
    std::string jumpTargetScene;
    std::string jumpParms;
    int unlockItemID = 0;
    FIELDS(TableRoom_Item, id, itemId, SortOrder, RoomRes_id, Watch_Vedio, Item_Price, Item_Exp, Item_CD, Unlock_lv,
           beijzhu5, beijzhu6, isShow, unlockType, unlockDesc, jumpTargetScene, jumpParms, unlockItemID)
};

// A kind of furniture.
struct TableRoom_ItemType {
    int id = 0;
    std::string Item_Attribute;
    std::string Item_TypeName;
    std::string Item_RoomRes;  // the sprite of its bubble
    std::string beizhu;
    std::string beizhu3;
    std::string beizhu4;
    FIELDS(TableRoom_ItemType, id, Item_Attribute, Item_TypeName, Item_RoomRes, beizhu, beizhu3, beizhu4)
};

struct TableSound {
    int id = 0;
    std::string sound_name;
    std::string DESC;
    FIELDS(TableSound, id, sound_name, DESC)
};

struct TableGlobal_Config_Number {
    int id = 0;
    std::string key;
    int value = 0;
    std::string desc;
    std::string log;
    FIELDS(TableGlobal_Config_Number, id, key, value, desc, log)
};

struct TableGlobal_Config_String {
    int id = 0;
    std::string key;
    std::string value;
    std::string desc;
    FIELDS(TableGlobal_Config_String, id, key, value, desc)
};

struct TableGlobal_Item {
    int id = 0;
    std::string name;
    std::string pic_res;
    std::string pic_res_big;
    std::string pic_res_extra;
    int type = 0;
    FIELDS(TableGlobal_Item, id, name, pic_res, pic_res_big, pic_res_extra, type)
};

// A window that opens by itself.
struct TableGlobal_Popup {
    int id = 0;
    int priority = 0;
    std::string type;
    int first_show_level = 0;
    int limit_per_day = 0;
    int show_every_level = 0;
    std::string desc;
    FIELDS(TableGlobal_Popup, id, priority, type, first_show_level, limit_per_day, show_every_level, desc)
};

// A step of a guide.
struct TableGuide {
    int id = 0;
    std::string guideId;  // under which it is remembered as done
    bool saveFlag = false;
    std::string saveGroup;
    int triggerPosition = 0;
    std::string triggerParam;
    int actionTrigger = 0;  // below 1 the step shows a guide, else it runs an action
    std::string actionParam;
    bool blockAll = false;
    List<int> targetTypes;
    List<std::string> targetParams;
    bool clearMask = false;
    List<int> handsGuide;
    int arrowPos = 0;
    std::string textGuide;
    std::string npcName;
    std::string bi;
    std::string desc;
    FIELDS(TableGuide, id, guideId, saveFlag, saveGroup, triggerPosition, triggerParam, actionTrigger, actionParam,
           blockAll, targetTypes, targetParams, clearMask, handsGuide, arrowPos, textGuide, npcName, bi, desc)
};

struct TableStory {
    int id = 0;
    int next_id = 0;
    int story_type = 0;
    int triggerPosition = 0;
    std::string triggerParam;
    std::string bi;
    int role_id = 0;
    int position = 0;
    bool skip = false;
    std::string bgImage;
    std::string en;
    std::string desc;
    FIELDS(TableStory, id, next_id, story_type, triggerPosition, triggerParam, bi, role_id, position, skip, bgImage, en,
           desc)
};

struct TableStory_Role {
    int id = 0;
    std::string resource_name;
    std::string role_name;
    FIELDS(TableStory_Role, id, resource_name, role_name)
};

// A piece of an item; enough of them make a whole one.
struct TableFragment {
    int id = 0;  // of the resource that the piece is
    int weight = 0;
    int compose = 0;
    FIELDS(TableFragment, id, weight, compose)
};

// What it costs to end a wait of minTime to just under maxTime minutes.
struct TableTransport {
    int id = 0;
    int minTime = 0;
    int maxTime = 0;
    int resourceId = 0;
    float price = 0;  // a minute above minTime
    float basePrice = 0;
    FIELDS(TableTransport, id, minTime, maxTime, resourceId, price, basePrice)
};

struct TableCooking_Room {
    int id = 0;
    std::string BgPic;
    std::string IconPic;
    std::string MapNameKey;
    bool IsOpen = false;
    FIELDS(TableCooking_Room, id, BgPic, IconPic, MapNameKey, IsOpen)
};

// What the n-th spin of a wheel costs.
struct TableWheel_Expend {
    int id = 0;
    int Expend_Item_ID = 0;
    int Expend_Item_num = 0;
    FIELDS(TableWheel_Expend, id, Expend_Item_ID, Expend_Item_num)
};
