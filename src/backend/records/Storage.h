/*
 * Holds the messages for reading, writing, deleting and listing stored objects. Reads, writes and
 * deletions take a list of objects in one request, while listing goes by owner and collection in
 * pages.
 */
#pragma once
#include "backend/records/Values.h"

namespace VessikFramework {

// An object is found by its collection, its key and its owner.

struct StorageObject {
    String Collection, Key, User_id, Value, Version;
    Int Permission_read, Permission_write;
    Time Create_time, Update_time;
    FIELDS(Collection, Key, User_id, Value, Version, Permission_read, Permission_write, Create_time,
           Update_time)
};

struct ReadStorageObject {
    String Collection, Key, User_id;
    FIELDS(Collection, Key, User_id)
};

struct ReadStorageObjectsRequest {
    List<ReadStorageObject> Objects;
    FIELDS(Objects)
};

struct ReadStorageObjectsResponse {
    List<StorageObject> Objects;
    FIELDS(Objects)
};

struct WriteStorageObject {
    // Unlike StorageObject, this has no User_id, so a write cannot name an owner in the message.
    String Collection, Key, Value, Version;
    Int Permission_read, Permission_write;
    FIELDS(Collection, Key, Value, Version, Permission_read, Permission_write)
};

struct WriteStorageObjectsRequest {
    List<WriteStorageObject> Objects;
    FIELDS(Objects)
};

struct WriteStorageObjectsResponse {
    List<StorageObject> Objects;
    FIELDS(Objects)
};

using DeleteStorageObject = ReadStorageObject;

struct DeleteStorageObjectsRequest {
    // The alias gives a deletion the same three members as a read, so it has no Version to state;
    // a member added for reads would appear here too.
    List<DeleteStorageObject> Objects;
    FIELDS(Objects)
};

struct ListStorageObjectsRequest {
    String User_id, Collection;
    Int Limit;
    String Next_cursor;
    FIELDS(User_id, Collection, Limit, Next_cursor)
};

struct ListStorageObjectsResponse {
    List<StorageObject> Objects;
    String Next_cursor;
    FIELDS(Objects, Next_cursor)
};

}  // namespace VessikFramework
